// Measures frames of the real game with 20 cats and the HUD, connected to the sandbox. A frame is the game's tick and
// the conversion of the scene graph into triangles. What the GPU's driver does with them is not measured. The game's
// time runs at 30 frames a second, so that cats play their variations and timers count.

#include "app/client.h"
#include "core/observable/int_lock.h"
#include "game/raid/attempt_info.h"
#include "game/raid/raid_globals.h"
#include "graphics/tree_painter.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "platform/sound/sound_output.h"
#include "platform/store/local_storage.h"
#include "resources/res_handler.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/sandbox.h"
#include "tests/support/fake_clock.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/test_resources.h"
#include "tests/support/test_sandbox.h"
#include "world/home/home_field.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

#include <benchmark/benchmark.h>

#include <cstdlib>

static thread_local std::size_t allocations = 0;

void* operator new(std::size_t size) {
    ++allocations;
    return std::malloc(size);
}

void operator delete(void* memory) noexcept {
    std::free(memory);
}

void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

namespace quintfell {

namespace {

constexpr int CATS = 20;

struct NoTerminal final : ILoggerSink {
    void write(std::string_view, MessageLevel) override {}
    std::vector<std::string> getLastMessages(int) const override { return {}; }
};

class RunningGame {
public:
    RunningGame() {
        Window::instance().show({960, 640});
        LocalStorage forClients("game_server", m_folder.path());
        m_sandbox.connectionSettings().write(forClients);
        const ValueMap options{{"WEB_CONNECT_BASE_URL", m_sandbox.web.connectUrl()}};
        m_client.emplace(Launch{.environment = {CLIENT_FOLDER, CLIENT_FOLDER, options}, .dataFolder = m_folder.path()},
                         Window::instance(), m_terminal, *m_loudspeaker);
    }

    // Plays until all cats are shown at home. Returns false if that takes too long.
    bool moveIn() {
        const IResHandler& field = ResPackManager::getOrCreateIndexedResHandler("conf_home_field");
        if (!playUntil([&] { return field.available(); }))
            return false;
        openAllSlots(field.asArchive().data().map());
        if (!playUntil([] { return World::current() && World::current()->currentScreen() == "home"; }))
            return false;
        m_sandbox.arrange([](rules::Turn& turn) {
            for (int i = static_cast<int>(turn.home.all(rules::Type::debug_cat).size()); i < CATS; ++i)
                rules::addCat(turn, {.species = i % 9, .level = 1 + i % 10});
        });
        return playUntil([] {
            World& world = *World::current();
            return world.view().homeField().debug_widgets().size() > CATS && world.screenTransitionLock().isFree();
        });
    }

    // Begins an attack in a raid. The server's raid then has another id, so the server ignores the attack, and the
    // fight never ends. Returns false if the attack didn't begin.
    bool beginEndlessAttack() {
        World& world = *World::current();
        m_sandbox.arrange([](rules::Turn& turn) { rules::startRaid(turn, 7); });
        if (!playUntil([&] { return world.currentScreen() == "raid" && world.screenTransitionLock().isFree(); }))
            return false;
        RaidField& field = world.view().raidField();
        m_sandbox.arrange([&](rules::Turn& turn) {
            ++turn.player.raid->id;
            field.trySetFocus(turn.player.raid->place.all(rules::HOST_CAT).front()->id);
        });
        AttackInfo& attack = world.raidGlobals().attack();
        return attack.victimOrNull() && attack.kill(*attack.victimOrNull(), *attack.killerOrNull(), {});
    }

    void frame() {
        m_clock.advance(33);
        m_client->root().tick();
        m_painter.collect(m_client->root(), 1);
    }

    // Does what the program does between two frames.
    void serve() {
        DeviceLoop::instance().run({});
        Worker::instance().catchUp();
        m_sandbox.catchUp();
        m_loudspeaker->render(SoundOutput::RENDERED_RATE / 30);
    }

    TreePainter::Counts counts() const { return m_painter.counts(); }

private:
    static void openAllSlots(ValueMap field) {
        Value::List slots;
        for (int slot = 1; slot <= CATS; ++slot)
            slots.emplace_back(concat("cat", slot));
        field.set("catSlots", std::move(slots));
        TestResources::description("conf_home_field", std::move(field));
    }

    bool playUntil(const std::function<bool()>& happened) {
        for (int frames = 0; frames < 1000 && !happened(); ++frames) {
            DeviceLoop::instance().run(std::chrono::milliseconds(2));
            serve();
            frame();
        }
        return happened();
    }

    NoTerminal m_terminal;
    FakeClock m_clock;
    TemporaryFolder m_folder;
    Sandbox m_sandbox{testSetup(m_folder.path() / "sandbox")};
    std::unique_ptr<SoundOutput> m_loudspeaker = SoundOutput::intoMemory();
    std::optional<Client> m_client;
    TreePainter m_painter;
};

// The counter "quiet" is the share of the frames that allocate no memory. In these frames, no cat begins or ends a
// variation and no timer shows another second.
void measureFrames(RunningGame& game, benchmark::State& state) {
    double quietFrames = 0;
    for ([[maybe_unused]] auto _ : state) {
        const std::size_t before = allocations;
        game.frame();
        quietFrames += allocations == before;
        state.PauseTiming();
        game.serve();
        state.ResumeTiming();
    }
    state.counters["quiet"] = {quietFrames, benchmark::Counter::kAvgIterations};
    state.counters["draws"] = static_cast<double>(game.counts().runs);
    state.counters["triangles"] = static_cast<double>(game.counts().triangles);
}

void homeFrame(benchmark::State& state) {
    RunningGame game;
    if (!game.moveIn())
        return state.SkipWithError("the game didn't start");
    measureFrames(game, state);
}

void raidFrame(benchmark::State& state) {
    RunningGame game;
    if (!game.moveIn() || !game.beginEndlessAttack())
        return state.SkipWithError("the attack didn't begin");
    measureFrames(game, state);
}

} // namespace

BENCHMARK(homeFrame)->Name("home/frame")->Iterations(1800)->Unit(benchmark::kMillisecond);
BENCHMARK(raidFrame)->Name("raid/frame")->Iterations(1800)->Unit(benchmark::kMillisecond);

} // namespace quintfell
