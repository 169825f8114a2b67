#include "app/showcase.h"

#include "app/window_show.h"
#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "graphics/quad_batch.h"
#include "graphics/touch_adapters.h"
#include "resources/file_content.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "sound/sound_system.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <regex>
#include <set>

namespace quintfell {

static constexpr double MARGIN_X = 20;
static constexpr double MARGIN_Y = 20;
static constexpr double GAP = 8;
static constexpr int STEP_TIME = 500; // milliseconds that one frame may spend on the layout

// A resource at its place in the showcase.
class Showcase::Shown {
public:
    Shown(DisplayNode& parent, const std::string& name, Point place)
        : m_name(name), m_handler(ResPackManager::getHandler(name)), m_place(place), m_parent(parent) {
        const auto redraw = [this] { draw(); };
        m_handler.acquire(m_reloaded, redraw, true);
        draw();
    }

    void tick() const { m_exhibit.tick(); }
    Size size() const { return m_size; }

private:
    void draw() {
        m_marks.reset();
        m_label.reset();
        m_exhibit = {};
        m_touch = std::make_unique<DisplayNodeTouch>(std::make_unique<TapTouchAdapter>([this] { onTap(); }));
        m_touch->attachTo(m_parent);
        if (m_handler.available())
            m_exhibit = makeExhibit(m_handler, m_name);
        if (m_exhibit.node)
            placeExhibit();
        else
            placeLabel();
    }

    void placeExhibit() {
        m_exhibit.node->attachTo(*m_touch);
        const Rectangle bounds = m_exhibit.bounds();
        m_touch->move(std::trunc(m_place.x - bounds.x), std::trunc(m_place.y - bounds.y));
        m_size = {bounds.width, bounds.height};
        outline(bounds);
    }

    void outline(const Rectangle& r) {
        m_marks.attachTo(*m_touch);
        for (const Rectangle& side : {Rectangle{r.x, r.y, r.width, 1}, Rectangle{r.x, r.bottom() - 1, r.width, 1},
                                      Rectangle{r.x, r.y, 1, r.height}, Rectangle{r.right() - 1, r.y, 1, r.height}})
            m_marks.addRectangle(side, WHITE);
        m_marks.addRectangle({-2, -2, 5, 5}, WHITE);
    }

    void placeLabel() {
        std::string text = concat("Meta: ", m_name);
        m_size = {60, 60};
        if (!m_handler.available()) {
            text = concat(m_handler.debug_buildStateReport(), "\n", m_name);
            m_size = {200, 60};
        } else if (isSound()) {
            text = concat("Sound: ", m_name);
        } else if (m_handler.isText()) {
            text = m_handler.asText();
            m_size = {200, 60};
        }
        const Archive look(ValueMap{{"text", text},
                                    {"fontsize", 16},
                                    {"color", 0x7F7F7F},
                                    {"width", m_size.width},
                                    {"height", m_size.height},
                                    {"touchable", true}});
        m_label = Label::create(look);
        m_label->attachTo(*m_touch);
        m_touch->move(m_place.x, m_place.y);
    }

    bool isSound() const { return m_handler.res<SoundFile>() || m_handler.asArchive().hasKey("samples"); }

    void onTap() {
        if (!m_handler.available())
            Logger::info(concat("not loaded, ", m_handler.debug_buildStateReport()));
        Logger::info(m_handler.debug_referenceName());
        Logger::info(concat("Desc: ", writeJson(m_handler.desc(), 1)));
        if (isSound())
            playSound();
    }

    // Plays the sound, and stops the one that was tapped before.
    void playSound() {
        static Ref<GameSound> alias;
        static std::unique_ptr<PlayingSound> sample;
        SoundSystem::safeStop(alias);
        sample.reset();
        if (const auto file = m_handler.res<SoundFile>()) {
            try {
                SoundOutput& output = SoundOutput::instance();
                sample = output.play(output.decode(file->bytes()), {}, nullptr);
            } catch (const DataError& fault) {
                Logger::error(concat("[Showcase][", m_name, "] ", fault.what()));
            }
        } else {
            alias = SoundSystem::play(m_name);
        }
    }

    std::string m_name;
    IResHandler& m_handler;
    Point m_place;
    Size m_size;
    DisplayNode& m_parent;
    std::unique_ptr<DisplayNodeTouch> m_touch;
    QuadBatch m_marks;
    std::unique_ptr<Label> m_label;
    Exhibit m_exhibit;
    Subscription m_reloaded;
};

Showcase::Showcase(Root& root, std::vector<std::string> filters, Windows windows)
    : m_root(root), m_filters(std::move(filters)), m_windows(windows) {
    WindowShow::registerTypes();
    m_node.attachTo(m_root);
    const auto onLoaded = [this](EvRawLoadComplete&) { collectNames(); };
    for (const EventId* id : {&EvRawLoadComplete::OK_ID, &EvRawLoadComplete::ERROR_ID})
        m_looseFilesLoaded.push_back(EventsQueue::instance().subscribe<EvRawLoadComplete>(*id, onLoaded));
    ResPackManager::rawResRefresh();
}

Showcase::~Showcase() = default;

void Showcase::collectNames() {
    m_looseFilesLoaded.clear();
    const std::vector<std::string> all = ResPackManager::getIndexedRes();
    std::set<std::string> chosen;
    for (const std::string& filter : m_filters) {
        try {
            const std::regex pattern(filter);
            bool isKnown = false;
            for (const std::string& name : all)
                if (!filter.empty() && std::regex_search(name, pattern)) {
                    chosen.insert(name);
                    isKnown = true;
                }
            if (!isKnown)
                Logger::error(concat("[Showcase] No resource has such a name: ", filter));
        } catch (const std::regex_error&) {
            Logger::error(concat("[Showcase] No regular expression: ", filter));
        }
    }
    if (m_windows == Windows::OPENED && !chosen.empty() &&
        std::ranges::all_of(chosen, [](const std::string& id) { return id.starts_with("window_"); }))
        m_windowShow =
            std::make_unique<WindowShow>(m_node, m_root.stageSize(), std::deque(chosen.begin(), chosen.end()));
    else
        m_names.assign(chosen.begin(), chosen.end());
}

void Showcase::tick() {
    if (m_windowShow) {
        if (m_windowShow->windows().stage() != m_root.stageSize())
            m_windowShow->windows().onResize(m_root.stageSize());
        return m_windowShow->tick();
    }
    if (m_shown.size() < m_names.size())
        layOutSome();
    for (const auto& shown : m_shown)
        shown->tick();
}

// Continues the layout for one frame. Prints the progress to the terminal only, because the log is for the resources.
void Showcase::layOutSome() {
    const std::int64_t begin = Clock::now();
    do
        layOutNext();
    while (m_shown.size() < m_names.size() && Clock::now() - begin <= STEP_TIME);
    const double percent = 100 * static_cast<double>(m_shown.size()) / static_cast<double>(m_names.size());
    std::fprintf(stderr, "showcase %zu/%zu %.2f%%\n", m_shown.size(), m_names.size(), percent);

    if (m_shown.size() < m_names.size())
        return;
    const Size stage = m_root.stageSize();
    const bool few = m_names.size() < 4;
    m_node.move(few ? std::trunc(stage.width / 2) : MARGIN_X, few ? std::trunc(stage.height / 2) : MARGIN_Y);
}

void Showcase::layOutNext() {
    m_shown.push_back(std::make_unique<Shown>(m_node, m_names[m_shown.size()], m_cursor));
    const Size size = m_shown.back()->size();
    m_cursor.x += size.width + GAP;
    m_rowHeight = std::max(m_rowHeight, size.height);
    if (m_cursor.x > m_root.stageSize().width - MARGIN_X) {
        m_cursor = {0, m_cursor.y + m_rowHeight + GAP};
        m_rowHeight = 0;
    }
}

} // namespace quintfell
