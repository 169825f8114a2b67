/*
 * Puts hints on the screen by keeping the dialog's state and moving arrows through their life. A
 * new arrow fades in on its layer and follows its target with each tick(). Hiding moves it to the
 * fading list, where it stays in place until it is invisible and gets destroyed. The dialog
 * belongs to the source of the last phrase. A resize stores the new stage before the observers are
 * told, so they read the new size.
 */
#include "world/hint/hints_view.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "servermodel/config/game_options.h"
#include "world/hint/hint_arrow.h"

#include <algorithm>

namespace quintfell {

// An arrow with its flare, for one target.
class HintsView::Arrow {
public:
    Arrow(DisplayNode& target, const ArrowLook& look, DisplayNode& layer, const Rectangle& stage)
        : m_target(target), m_zone(look.zone), m_arrow(look.sides) {
        if (look.flare) {
            m_flare.emplace(*look.flare);
            m_flare->node().setAlpha(look.flare->alpha);
            m_flare->node().attachTo(m_canvas);
        }
        m_arrow.node().attachTo(m_canvas);
        m_canvas.attachTo(layer);
        // Adds no frame but applies the alpha of 0, so the arrow is invisible until its first
        // tick().
        fade(0);
        follow(stage);
    }

    void tick(const Rectangle& stage) {
        fade(+1);
        follow(stage);
        if (m_flare)
            m_flare->tick();
        m_arrow.tick();
    }

    // Lets all touches through, for an arrow that fades out.
    void release() { m_canvas.toggleTouchable(false); }

    // Fades by one frame. Returns true when the arrow is invisible.
    bool fadeOut() {
        fade(-1);
        return m_fadedIn == 0;
    }

    void showDebug(bool show) { m_arrow.showDebug(show); }

private:
    // The count stays within the transition, so an arrow that was hidden after 3 frames of fading
    // in needs 3 frames to vanish. The cast prevents an integer division, which would give 0 until
    // the last frame.
    void fade(int frames) {
        m_fadedIn = std::clamp(m_fadedIn + frames, 0, GameOptions::HINT_TRANSITION_FRAMES);
        m_canvas.setAlpha(static_cast<double>(m_fadedIn) / GameOptions::HINT_TRANSITION_FRAMES);
    }

    // The zone is moved by the target's global origin but not scaled: an origin of (100, 50) and a
    // zone at (10, -20) give bounds at (110, 30). Without a target the arrow keeps its last place.
    void follow(const Rectangle& stage) {
        if (!m_target)
            return;
        const Point origin = m_target->localToGlobal();
        const Rectangle bounds{origin.x + m_zone.x, origin.y + m_zone.y, m_zone.width, m_zone.height};
        if (m_flare)
            m_flare->update(stage, bounds);
        m_arrow.update(stage, bounds);
    }

    Ref<DisplayNode> m_target;
    Rectangle m_zone;
    int m_fadedIn = 0; // frames
    DisplayNode m_canvas;
    std::optional<HintFlare> m_flare;
    HintArrow m_arrow;
};

HintsView::HintsView(Size stage) : m_stage{0, 0, stage.width, stage.height} {}

HintsView::~HintsView() = default;

DisplayNode& HintsView::layer(std::string_view name) {
    // The position in NAMES is the index into m_layers, so both need the same number of entries.
    constexpr std::array NAMES{LAYER_FIELD, LAYER_POPUP, LAYER_WINDOW};
    if (const auto found = std::ranges::find(NAMES, name); found != NAMES.end())
        return m_layers[found - NAMES.begin()];
    Logger::error(concat("[HintsView] unknown layer: ", name));
    return m_dummyLayer;
}

void HintsView::showDialog(std::string phraseId, std::string_view layerName, const IHintElement& source) {
    m_phraseId = std::move(phraseId);
    m_dialogSource = &source;
    m_dialogWindows.attachTo(layer(layerName));
    // Windows that are already open learn of the new phrase through the signal below.
    if (m_dialogWindows.isEmpty())
        m_dialogWindows.show(
            std::vector<std::string>(GameOptions::HINT_DIALOG_WINDOWS.begin(), GameOptions::HINT_DIALOG_WINDOWS.end()));
    m_dialogUpdated.dispatch();
}

void HintsView::hideDialog(const IHintElement& source) {
    // A source whose phrase has been replaced can't close the windows of its successor.
    if (m_dialogSource != &source)
        return Logger::warning("[HintsView][Dialog][hide] unknown source");
    m_dialogSource = nullptr;
    m_dialogWindows.hide();
}

void HintsView::showArrow(DisplayNode& target, const ArrowLook& look) {
    hideArrow();
    m_arrow = std::make_unique<Arrow>(target, look, layer(look.layer), m_stage);
    m_arrow->showDebug(m_showsDebug);
}

void HintsView::hideArrow() {
    if (!m_arrow)
        return;
    m_arrow->release();
    m_fadingArrows.push_back(std::move(m_arrow));
}

void HintsView::tick() {
    std::erase_if(m_fadingArrows, [](const auto& arrow) { return arrow->fadeOut(); });
    if (m_arrow)
        m_arrow->tick(m_stage);
}

void HintsView::showDebug(bool show) {
    if (std::exchange(m_showsDebug, show) != show && m_arrow)
        m_arrow->showDebug(show);
}

void HintsView::onResize(Size stage) {
    m_stage = {0, 0, stage.width, stage.height};
    m_screenSizeChanged.dispatch();
}

} // namespace quintfell
