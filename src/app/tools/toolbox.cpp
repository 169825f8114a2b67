/*
 * Answers the developer console: it registers the command words, echoes commands to the log and
 * routes them to the test bench, the showcase, windows, sound, resource packs or reports. Commands
 * that begin a new scene go through reset(), which drops the showcase and replaces the bench. The
 * progress, externalImage and sector commands use the current bench instead, so their results can
 * be combined. The lambdas look up m_bench on each call and keep no reference to it, because
 * reset() destroys the old bench.
 */
#include "app/tools/toolbox.h"

#include "app/showcase.h"
#include "app/tools/test_bench.h"
#include "app/tools/toolbox_reports.h"
#include "core/console/console_events.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "core/text/string_utils.h"
#include "display/root/root.h"
#include "environment/environment.h"
#include "platform/gpu/gpu_device.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "sound/sound_system.h"
#include "ui/window/ui_dispatcher.h"
#include "world/cat/cat_animation_lib.h"

#include <algorithm>

namespace quintfell {

// Logs the command, but without passwords and tokens, because reports contain the log.
static void echoCommand(const EvConsoleCommand& event) {
    // The name is put in lower case before the search, so "Login" is found too, and new entries
    // must be in lower case. The name of such a command is still logged, only its arguments are
    // left out.
    constexpr std::string_view SECRET[]{"login", "register", "r", "q"};
    const auto& [name, args] = event.command;
    const bool isSecret = std::ranges::find(SECRET, StringUtils::lowerCased(name)) != std::end(SECRET);
    Logger::custom1(concat(">", name, " ", isSecret ? "" : joined(args, " ")));
}

static void playSounds(CommandArguments args) {
    if (args.empty())
        return args.usage("name1 [name2 ... nameN]");
    for (const std::string& name : args.all())
        SoundSystem::play(name);
}

static void fadeMusic(CommandArguments args) {
    if (args.empty())
        return args.usage("{true|false}");
    // Without a sound system the command does nothing.
    if (SoundSystem* sound = SoundSystem::instance())
        args.flag(0, true) ? sound->fadeInMusic() : sound->fadeOutMusic();
}

static void disposeNamedPack(CommandArguments args) {
    // A name that belongs to no pack is ignored.
    if (ResPack* pack = ResPackManager::findPack(args.text(0)))
        ResPackManager::disposePack(*pack);
}

// Does both in one go, so that a single command exercises the whole path of losing the graphics
// context and getting it back.
static void loseAndRestoreContext(CommandArguments) {
    GpuDevice::instance().loseContext();
    GpuDevice::instance().restoreContext();
}

Toolbox::Toolbox(Root& root, Environment& environment)
    : m_root(root), m_environment(environment), m_bench(std::make_unique<TestBench>(root)) {
    // Several of the callbacks below capture this, so they must not run after the toolbox is gone.
    // m_subscriptions holds what the subscribing calls return.
    EventsQueue& queue = EventsQueue::instance();
    m_subscriptions.push_back(queue.subscribe<EvConsoleCommand>(echoCommand));
    m_subscriptions.push_back(answerConsole(commands()));
    // A raw load that fails clears the cache of cat animations just like one that succeeds.
    for (const EventId* id : {&EvRawLoadComplete::OK_ID, &EvRawLoadComplete::ERROR_ID})
        m_subscriptions.push_back(queue.subscribe<IEvent>(*id, [](IEvent&) { CatAnimationLib::debug_resetCache(); }));
    m_subscriptions.push_back(Window::instance().onWheel([this](double lines) { m_bench->onWheel(lines); }));
}

Toolbox::~Toolbox() = default;

std::vector<ConsoleWord> Toolbox::commands() {
    using Args = CommandArguments;
    // "ani" resets the bench only if it shows no animation yet. Otherwise a second "ani" couldn't
    // switch or crop the animation that the first one made. "last" and "lastMessages" are two
    // words for the same report.
    return {
        {"cls", [this](Args) { reset(); }},
        {"showcase", [this](Args args) { showcase(args); }},
        {"ani", [this](Args args) { (m_bench->showsAnimation() ? *m_bench : reset()).ani(args); }},
        {"rect", [this](Args args) { reset().rect(args); }},
        {"skeleton", [this](Args args) { reset().skeleton(args); }},
        {"skeletonSlot", [this](Args args) { reset().skeletonSlot(args); }},
        {"composites", [this](Args args) { reset().composites(args); }},
        {"composite", [this](Args args) { reset().composite(args); }},
        {"compositeui", [this](Args args) { reset().compositeUi(args); }},
        {"strip", [this](Args args) { reset().strip(args); }},
        {"walk", [this](Args args) { reset().walk(args); }},
        {"windowTest", [this](Args args) { reset().windowTest(args); }},
        {"window", [this](Args args) { window(args); }},
        {"progress", [this](Args args) { m_bench->progress(args); }},
        {"externalImage", [this](Args args) { m_bench->externalImage(args); }},
        {"sector", [this](Args args) { m_bench->sector(args); }},
        {"sector2", [this](Args args) { m_bench->sector2(args); }},
        {"progressSector", [this](Args args) { m_bench->progressSector(args); }},
        {"sound", playSounds},
        {"music", fadeMusic},
        {"raw", [](Args) { ResPackManager::rawResRefresh(); }},
        {"disposePack", disposeNamedPack},
        {"loseContext", loseAndRestoreContext},
        {"env", [this](Args) { Logger::custom1(m_environment.makeReport()); }},
        {"token", [this](Args) { copyToken(); }},
        {"report", writeReport},
        {"last", writeLastMessages},
        {"lastMessages", writeLastMessages},
    };
}

void Toolbox::tick() {
    if (m_showcase)
        m_showcase->tick();
    // Needs no null check, because the constructor makes a bench and reset() puts a new one in its
    // place at once.
    m_bench->tick();
}

TestBench& Toolbox::reset() {
    m_showcase.reset();
    // Has to come before the assignment, which destroys the old bench. The new bench is built
    // first, so for a moment both exist under the same root.
    m_bench->close();
    m_bench = std::make_unique<TestBench>(m_root);
    return *m_bench;
}

void Toolbox::showcase(CommandArguments args) {
    // Comes before the check, so without arguments the command only clears the screen.
    reset();
    if (!args.empty())
        m_showcase = std::make_unique<Showcase>(m_root, args.all(), Showcase::Windows::LAID_OUT);
}

void Toolbox::window(CommandArguments args) {
    // The bench is cleared even if the command then stops because there is no dispatcher.
    reset();
    UIDispatcher* windows = UIDispatcher::instance();
    if (!windows)
        return Logger::custom1("Available only after login");
    if (args.empty())
        return windows->closeTopWindow();
    // If the second argument yields no value, no window is opened.
    if (const std::optional<Value> context = args.json(1))
        windows->openWindow(args.text(0), {}, Archive().with(context->map()));
}

// Copies the login token to the clipboard. The input line would be unsafe, because Enter would echo it into the log.
void Toolbox::copyToken() const {
    const ConnectionParams* params = m_environment.connectionParamsOrNull();
    if (!params)
        return Logger::custom1("Token not found");
    // The log gets only a fixed text, so the token itself doesn't end up in reports.
    Window::setClipboard(params->loginToken);
    Logger::custom1("Token copied");
}

} // namespace quintfell
