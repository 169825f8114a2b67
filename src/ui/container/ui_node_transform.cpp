#include "ui/container/ui_node_transform.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "graphics/node_anchors.h"
#include "sound/sound_system.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

UINodeTransform::Motion UINodeTransform::Motion::create(const Archive& archive, std::string_view trackKey,
                                                        std::string_view delayKey) {
    return {Distortion::createIfAny(nullptr, archive, trackKey), archive.getInteger(delayKey)};
}

UINodeTransform::UINodeTransform(const Archive& archive)
    : UINodeBase(archive),
      m_motions{Motion::create(archive, "idle"),
                Motion::create(archive, "fadeIn", "activationDelay"),
                Motion::create(archive, "fadeOut", "deactivationDelay"),
                Motion::create(archive, "effect", "effectDelay"),
                Motion::create(archive, "highlightIn", "highlightInDelay"),
                Motion::create(archive, "highlightOut", "highlightOutDelay")},
      cfg_routeIn{"activation", archive.getString("activationAnchor"), archive.getInteger("activationFrames"),
                  archive.getNumber("activationScale", 1)},
      cfg_routeOut{"deactivation", archive.getString("deactivationAnchor"), archive.getInteger("deactivationFrames"),
                   archive.getNumber("deactivationScale", 1)},
      cfg_activateWhenCreated(archive.getBool("activateWhenCreated")),
      cfg_deactivateWhenWindowClosed(archive.getBool("deactivateWhenWindowClosed")),
      m_alpha(archive.getNumber("alpha", 1)) {
    if (archive.hasKey("transformPivot"))
        cfg_pivot = archive.getPoint("transformPivot");
    m_root.attachTo(node());
    content().node().attachTo(m_root);
    applyFrame();
}

void UINodeTransform::begin() {
    updateState();
    if (!visible())
        becomeHidden();
    else if (cfg_activateWhenCreated)
        show();
}

// Showing and hiding

// Changes the state first, because the content is only shown if the control counts as visible.
void UINodeTransform::show() {
    if (!startPassage(ACTIVATION, cfg_routeIn))
        start(IDLE);
    UINodeBase::show();
}

void UINodeTransform::hide() {
    if (!startPassage(DEACTIVATION, cfg_routeOut))
        becomeHidden();
}

void UINodeTransform::handleWindowClosing() {
    if (cfg_deactivateWhenWindowClosed)
        hide();
}

bool UINodeTransform::startPassage(State state, const Route& route) {
    const std::optional<Point> anchor = findAnchor(route);
    if (!anchor && !m_motions[state].track)
        return false;
    start(state);
    if (!anchor)
        return true;
    LinearTrajectory::Scales scales;
    (state == ACTIVATION ? scales.start : scales.finish) = {route.scaleAtAnchor, route.scaleAtAnchor};
    m_flight.emplace(Point{}, Point{}, route.frames, scales);
    m_globalPos = *anchor;
    aimFlight();
    return true;
}

std::optional<Point> UINodeTransform::findAnchor(const Route& route) {
    if (route.frames <= 0 || route.anchor.empty())
        return std::nullopt;
    UIContext* context = UIDispatcher::currentContext();
    if (const DisplayNode* anchor = context ? context->anchors().findFirst(route.anchor) : nullptr)
        return anchor->localToGlobal();
    Logger::warning(concat("[UINodeTransform][show] ", route.name, " anchor not found: ", route.anchor));
    return std::nullopt;
}

void UINodeTransform::aimFlight() {
    if (!m_flight)
        return;
    const Point anchor = m_root.globalToLocal(m_globalPos);
    m_state == ACTIVATION ? m_flight->updatePoints(anchor, {}) : m_flight->updatePoints({}, anchor);
    applyFrame();
}

// The parents are placed after this node. So the flight is computed again when the whole arrangement is over.
void UINodeTransform::move(double x, double y) {
    UINodeBase::move(x, y);
    if (UIDispatcher* windows = UIDispatcher::instance(); windows && m_flight)
        windows->schedule(*this, [this] { aimFlight(); });
}

// Updates the middle, around which the tracks move the content. It is only known after the arrangement.
void UINodeTransform::arrange() {
    UINodeBase::arrange();
    applyFrame();
}

void UINodeTransform::becomeHidden() {
    m_state = HIDDEN;
    m_flight.reset();
    UINodeBase::hide();
}

// Requests

void UINodeTransform::update(const UIData& data) {
    UINodeBase::update(data);
    if (const auto* sound = std::get_if<UISoundRequest>(&data)) {
        SoundSystem::play(sound->soundId, sound->tag, sound->pos);
    } else if (const auto* alpha = std::get_if<UIAlpha>(&data)) {
        m_alpha = alpha->alpha;
        applyFrame();
    } else if (std::holds_alternative<UIEffectRequest>(data) && m_state == IDLE) {
        startIfAny(EFFECT, "startEffect");
    } else if (std::holds_alternative<UIHighlightInRequest>(data)) {
        requestHighlight();
    } else if (std::holds_alternative<UIHighlightOutRequest>(data)) {
        endHighlight();
    }
}

void UINodeTransform::requestHighlight() {
    if (!visible() || m_state != IDLE)
        return;
    m_highlightOutRequested = false;
    startIfAny(HIGHLIGHT_IN, "startHighlightIn");
}

void UINodeTransform::endHighlight() {
    if (m_state == HIGHLIGHTED)
        startIfAny(HIGHLIGHT_OUT, "startHighlightOut");
    else if (m_state == HIGHLIGHT_IN)
        m_highlightOutRequested = true;
}

// Playing

void UINodeTransform::startIfAny(State state, std::string_view logName) {
    if (m_motions[state].track)
        start(state);
    else
        Logger::error(concat("[UINodeTransform][", logName, "][no effect specified]"));
}

void UINodeTransform::start(State state) {
    const Motion& motion = m_motions[state];
    m_state = state;
    m_flight.reset();
    state == IDLE ? m_delay.stop() : m_delay.start(motion.delay);
    if (motion.track)
        motion.track->resetComplete();
    applyFrame();
}

void UINodeTransform::tick() {
    if (!hasMotion() || m_delay.busy())
        return;
    if (m_state != IDLE) {
        if (!advance())
            finishMotion();
    } else if (const auto& idle = m_motions[IDLE].track) {
        idle->tick();
        applyFrame();
    }
}

bool UINodeTransform::advance() {
    const auto& track = m_motions[m_state].track;
    const bool flies = m_flight && !m_flight->complete();
    const bool plays = track && !track->complete();
    if (flies)
        m_flight->tick();
    if (plays)
        track->tick();
    if (flies || plays)
        applyFrame();
    return flies || plays;
}

void UINodeTransform::finishMotion() {
    if (m_state == DEACTIVATION)
        return becomeHidden();
    if (m_state != HIGHLIGHT_IN)
        return start(IDLE);
    m_state = HIGHLIGHTED;
    if (std::exchange(m_highlightOutRequested, false))
        endHighlight();
}

// During a flight, the content is scaled around the pivot if there is a track, or else around the origin.
void UINodeTransform::applyFrame() {
    if (!hasMotion())
        return;
    const auto& track = m_motions[m_state].track;
    const Transform* frame = track ? track->transformOrNull() : &Transform::EMPTY;
    m_root.setVisible(frame != nullptr);
    if (!frame)
        return;
    Transform motion = *frame;
    if (m_flight)
        motion.concat(m_flight->transform().value_or(Transform::EMPTY));
    const Point pivot = track ? cfg_pivot.value_or(format().centerPosition()) : Point{};
    content().node().setTransform(motion.around(pivot).disalpha(m_alpha));
}

} // namespace quintfell
