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

// "ui/nodetransform": a group of controls with animated movements: for showing, hiding, idling, an effect and a
// highlight. The group can also fly in from an anchor, and out to one.
class UINodeTransform final : public UINodeBase, public IUIAnimatedControl {
public:
    explicit UINodeTransform(const Archive& archive);

    // Shows or hides the group without an animation, unless the description has "activateWhenCreated" or a link shows a
    // group that is described as hidden.
    void begin() override;

    // While the group is being hidden, its content is still on the screen, but the control already counts as hidden.
    void show() override;
    void hide() override;
    bool visible() const override { return UINodeBase::visible() && m_state != DEACTIVATION; }

    void arrange() override;
    void move(double x, double y) override;

    // Also accepts an alpha, and requests for a sound, the effect and the highlight.
    void update(const UIData& data) override;

    void handleWindowClosing() override;
    void tick() override;

private:
    // The first six states have a motion.
    enum State { IDLE, ACTIVATION, DEACTIVATION, EFFECT, HIGHLIGHT_IN, HIGHLIGHT_OUT, HIGHLIGHTED, HIDDEN };

    struct Motion {
        static Motion create(const Archive& archive, std::string_view trackKey, std::string_view delayKey = {});

        std::unique_ptr<Distortion> track; // may be null
        int delay = 0;                     // in frames
    };

    // The path between an anchor and the control's place.
    struct Route {
        std::string_view name; // only for the log
        std::string anchor;
        int frames = 0;
        double scaleAtAnchor = 1;
    };

    bool hasMotion() const { return m_state < HIGHLIGHTED; }

    // Returns false if there is neither a track nor an anchor for this state.
    bool startPassage(State state, const Route& route);
    static std::optional<Point> findAnchor(const Route& route);
    void aimFlight();

    void startIfAny(State state, std::string_view logName);
    void start(State state);
    void becomeHidden();
    void requestHighlight();
    void endHighlight();

    // Advances the motion. Returns false if it has ended.
    bool advance();
    void finishMotion();
    void applyFrame();

    std::array<Motion, HIGHLIGHTED> m_motions; // the index is the state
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
    Point m_globalPos;  // the place of the flight's anchor at the beginning of the flight
    DisplayNode m_root; // invisible while the track is hidden or empty
};

} // namespace quintfell
