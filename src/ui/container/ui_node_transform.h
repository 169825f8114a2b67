#pragma once

#include "core/timers/timers.h"
#include "display/animation/distortion.h"
#include "display/trajectory/trajectories.h"
#include "ui/control/ui_node_base.h"

#include <array>
#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// "ui/nodetransform": a group of controls that moves along tracks: as it comes and goes, while it idles, as an effect,
// and into and out of a highlight. It can also fly in from an anchor, and out to one.
class UINodeTransform final : public UINodeBase, public IUIAnimatedControl {
public:
    explicit UINodeTransform(const Archive& archive);

    // It is just there, or not there, unless it is to "activateWhenCreated".
    void begin() override;

    // Hiding takes its time: the content stays on the screen while the control already counts as hidden.
    void show() override;
    void hide() override;
    bool visible() const override { return UINodeBase::visible() && m_state != DEACTIVATION; }

    void arrange() override;
    void move(double x, double y) override;

    // Also takes an alpha, and the requests for a sound, the effect and the highlight.
    void update(const UIData& data) override;

    void handleWindowClosing() override;
    void tick() override;

private:
    // The first six have a motion.
    enum State { IDLE, ACTIVATION, DEACTIVATION, EFFECT, HIGHLIGHT_IN, HIGHLIGHT_OUT, HIGHLIGHTED, HIDDEN };

    struct Motion {
        static Motion create(const Archive& archive, std::string_view trackKey, std::string_view delayKey = {});

        std::unique_ptr<Distortion> track; // may be none
        int delay = 0;                     // in frames
    };

    // The way between an anchor and the control's place.
    struct Route {
        std::string_view name; // for the log
        std::string anchor;
        int frames = 0;
        double scaleAtAnchor = 1;
    };

    bool hasMotion() const { return m_state < HIGHLIGHTED; }

    // False when there is neither a track nor an anchor for it.
    bool startPassage(State state, const Route& route);
    static std::optional<Point> findAnchor(const Route& route);
    void aimFlight();

    void startIfAny(State state, std::string_view logName);
    void start(State state);
    void becomeHidden();
    void requestHighlight();
    void endHighlight();

    // False when there was nothing left to play.
    bool advance();
    void finishMotion();
    void applyFrame();

    std::array<Motion, HIGHLIGHTED> m_motions; // by state
    Route cfg_routeIn;
    Route cfg_routeOut;
    std::optional<Point> cfg_pivot;
    bool cfg_activateWhenCreated;
    bool cfg_deactivateWhenWindowClosed;
    double m_alpha;
    State m_state = IDLE;
    bool m_highlightOutRequested = false;
    FrameTimer m_delay;
    std::optional<LinearTrajectory> m_flight;
    Point m_globalPos;  // of the flight's anchor, when the flight began
    DisplayNode m_root; // hidden while a track has nothing to show
};

} // namespace quintfell
