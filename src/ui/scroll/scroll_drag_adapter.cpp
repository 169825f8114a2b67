/*
 * Turns presses into drags and reports them to a listener as displacements from the start of the
 * drag. A press begins in IDLE, becomes DRAG when it has moved far enough, and after the release
 * becomes COAST if there is a behaviour, or ends at once. During COAST, tick() takes the steps
 * from the behaviour, until its last step, a new press or endCoast() stops it. Incoming places are
 * scaled to stage units first, and the elastic pull is applied after that.
 */
#include "ui/scroll/scroll_drag_adapter.h"

#include "core/math/math_utils.h"
#include "graphics/caps.h"
#include "graphics/display_node_touch.h"
#include "ui/scroll/scroll_behavior_inertia.h"
#include "ui/scroll/scroll_behaviour_horizontal_select.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quintfell {

void ScrollDragAdapter::registerTypes(TypeFactory& factory) {
    factory.add<ScrollBehaviourHorizontalSelect>("scrolldrag/selecth");
    factory.add<ScrollBehaviorInertia>("scrolldrag/inertion");
}

static double pointerScale = 1;

void ScrollDragAdapter::setScale(double scale) {
    pointerScale = 1 / scale;
}

double ScrollDragAdapter::scale() {
    return pointerScale;
}

static std::optional<Rectangle> inStageUnits(const std::optional<Rectangle>& range) {
    if (!range)
        return std::nullopt;
    return Rectangle{range->x * pointerScale, range->y * pointerScale, range->width * pointerScale,
                     range->height * pointerScale};
}

ScrollDragAdapter* ScrollDragAdapter::of(const DisplayNode& node) {
    const auto* touch = dynamic_cast<const DisplayNodeTouch*>(&node);
    return touch ? dynamic_cast<ScrollDragAdapter*>(touch->adapter()) : nullptr;
}

// m_config is the last member, so the fields that serialize() writes are already initialized when
// the loader gets this object.
ScrollDragAdapter::ScrollDragAdapter(IScrollDragListener& listener, std::string_view configId)
    : m_listener(listener), m_config(configId, *this, false) {}

// Defined here because the header only declares ScrollBehaviourBase, and std::unique_ptr needs the
// complete type to delete it.
ScrollDragAdapter::~ScrollDragAdapter() = default;

static Point readPerAxis(const Archive& archive, std::string_view bothKey, std::string_view xKey, std::string_view yKey,
                         double usual) {
    // The key for both axes is the default of the single ones: "elasticForce" 0.3 with
    // "elasticForceX" 0.6 gives 0.6 for x and 0.3 for y.
    const double both = archive.getNumber(bothKey, usual);
    return {archive.getNumber(xKey, both), archive.getNumber(yKey, both)};
}

void ScrollDragAdapter::serialize(const Archive& archive) {
    cfg_elasticForce = readPerAxis(archive, "elasticForce", "elasticForceX", "elasticForceY", USUAL_FORCE);
    cfg_elasticBlockCoeff =
        readPerAxis(archive, "elasticBlockCoeff", "elasticBlockCoeffX", "elasticBlockCoeffY", USUAL_BLOCK_COEFF);
    m_behaviour = archive.getObject<ScrollBehaviourBase>("inertia");
    // The configuration can be reloaded during a drag. The new behaviour then measures from the
    // current place, not from 0, which would look like a sudden fast movement.
    if (m_behaviour)
        m_behaviour->onPush(m_displacement);
    // The new behaviour has not received a release, so it can't continue a coast that the old one
    // began.
    endCoast();
}

void ScrollDragAdapter::endCoast() {
    if (m_mode == Mode::COAST)
        finish(m_displacement);
}

void ScrollDragAdapter::interrupt() {
    endCoast();
    m_isInterrupted = true;
}

void ScrollDragAdapter::resume(Point place) {
    // Clearing the flag here makes the restart happen once for each interruption, at the first
    // move or release after it.
    if (!std::exchange(m_isInterrupted, false))
        return;
    // The finger's present place becomes the new origin. The listener therefore needs another
    // onDragStart() if a drag is running.
    m_pushPos = place * pointerScale;
    m_displacement = {};
    if (m_behaviour)
        m_behaviour->onPush(m_displacement);
    m_range = inStageUnits(m_listener.onClick(place));
    if (m_mode == Mode::DRAG)
        m_listener.onDragStart(m_displacement);
}

void ScrollDragAdapter::onPush(Point place) {
    m_isInterrupted = false;
    const bool catches = m_mode == Mode::COAST;
    m_mode = catches ? Mode::DRAG : Mode::IDLE;
    m_clickDisabledByDrag = catches;
    if (!catches)
        m_displacement = {};
    // A catch moves the origin back by the way already made, so that displacementAt() yields the
    // current displacement again. At a scale of 1, a press at 100 that catches content at 30
    // within its range gets the origin 70.
    m_pushPos = place * pointerScale - (catches ? wayTo(m_displacement) : Point{});
    if (m_behaviour)
        m_behaviour->onPush(m_displacement);
    // A caught drag continues the old one, so its range still holds.
    if (!catches)
        m_range = inStageUnits(m_listener.onClick(place));
}

void ScrollDragAdapter::onMove(Point place, bool) {
    resume(place);
    m_displacement = displacementAt(place);
    if (m_behaviour)
        m_behaviour->onMove(m_displacement);
    // The longer axis counts alone: a movement by 3 and 4 has the distance 4.
    const double distance = std::max(std::abs(m_displacement.x), std::abs(m_displacement.y));
    if (distance > Caps::device().dragClickDisableEpsilon())
        m_clickDisabledByDrag = true;
    if (m_mode == Mode::DRAG) {
        m_listener.onDragMove(m_displacement);
    } else if (distance > Caps::device().dragEpsilon()) {
        // The mode changes before the call, so the listener already sees isDragged() as true.
        m_mode = Mode::DRAG;
        m_listener.onDragStart(m_displacement);
    }
}

void ScrollDragAdapter::onPop(Point place, bool) {
    if (m_mode != Mode::DRAG)
        return;
    resume(place);
    m_displacement = displacementAt(place);
    m_listener.onPop(m_displacement);
    m_clickDisabledByDrag = false;
    // The listener may have ended this adapter in onPop(), and then no coast may begin.
    if (ended())
        return;
    // Without a behaviour, the content goes back into its range in a single step.
    if (!m_behaviour)
        return finish(trimmed(m_displacement));
    m_mode = Mode::COAST;
    m_behaviour->onPop({m_displacement, m_range, overRange(), m_block});
}

void ScrollDragAdapter::tick() {
    if (m_mode != Mode::COAST) {
        // Measuring here and not in onMove() lets the speed fall while the finger rests, so that
        // content held still before the release doesn't fly off.
        if (m_behaviour)
            m_behaviour->measureSpeed();
        return;
    }
    const ScrollBehaviourBase::Step step = m_behaviour->coast();
    m_displacement = step.displacement;
    // The listener may end the adapter during onDragMove(), and the reference shows this before
    // finish() is called.
    const Ref<ScrollDragAdapter> alive(*this);
    m_listener.onDragMove(step.displacement);
    if (alive && step.end)
        finish(*step.end);
}

// Starts a new drag, because the listener measures displacements from the start of a drag.
ScrollDragAdapter::PageStep ScrollDragAdapter::turnPage(double way) {
    if (m_mode != Mode::IDLE)
        return PageStep::IN_PROCESS;
    if (!m_behaviour || !m_behaviour->turnPage(way))
        return PageStep::NOT_IMPLEMENTED;
    m_mode = Mode::COAST;
    m_displacement = {};
    // A press that catches the page turn keeps this empty range, so it can drag the content
    // without limit.
    m_range.reset();
    m_listener.onDragStart({});
    return PageStep::SUCCESS;
}

void ScrollDragAdapter::finish(Point displacement) {
    // The adapter is idle before the listener is told, so onDragFinish() can already turn another
    // page.
    m_mode = Mode::IDLE;
    m_listener.onDragFinish(displacement);
}

Point ScrollDragAdapter::overRange() const {
    return {cfg_elasticBlockCoeff.x * m_block.width, cfg_elasticBlockCoeff.y * m_block.height};
}

// A range without width doesn't limit x, and one without height doesn't limit y. The same holds for the next functions.
Point ScrollDragAdapter::displacementAt(Point place) const {
    Point way = place * pointerScale - m_pushPos;
    const Rectangle range = m_range.value_or(Rectangle{});
    // The pull may go up to one unit less than the over-range, which leaves it just inside the
    // limit at which OneAxisInertia ends its coast.
    if (range.width != 0)
        way.x = MathUtils::elasticTrimNumber(way.x, range.x, range.right(), overRange().x - 1, cfg_elasticForce.x);
    if (range.height != 0)
        way.y = MathUtils::elasticTrimNumber(way.y, range.y, range.bottom(), overRange().y - 1, cfg_elasticForce.y);
    return way;
}

// The inverse function of MathUtils::elasticTrimNumber().
static double pullFor(double shown, double min, double max, double limit, double force) {
    // Without a range or any elasticity there is nothing to invert. The check also prevents a
    // division by zero below.
    if (max <= min || limit <= 0 || force <= 0)
        return shown;
    const double edge = MathUtils::trimNumber(shown, min, max);
    // The cap at 1 keeps the root real if the content coasted further out than a finger can pull
    // it.
    const double used = std::min(std::abs(shown - edge) / limit, 1.0);
    // With a range from 0 to 100, a limit of 50 and a force of 0.4, content at 137.5 has used 0.75
    // of the limit. The pull is 50 * (1 - 0.5) / 0.4 = 62.5, so the result is 162.5.
    return edge + std::copysign(limit * (1 - std::sqrt(1 - used)) / force, shown - edge);
}

// Returns the distance that a finger must have moved for this displacement. It is needed when content is caught outside
// its range, so that it doesn't jump.
Point ScrollDragAdapter::wayTo(Point displacement) const {
    const Rectangle range = m_range.value_or(Rectangle{});
    return {pullFor(displacement.x, range.x, range.right(), overRange().x - 1, cfg_elasticForce.x),
            pullFor(displacement.y, range.y, range.bottom(), overRange().y - 1, cfg_elasticForce.y)};
}

// An axis without a limit keeps the displacement that it had at the release.
Point ScrollDragAdapter::trimmed(Point displacement) const {
    const Rectangle range = m_range.value_or(Rectangle{});
    if (range.width != 0)
        displacement.x = MathUtils::trimNumberEx(displacement.x, range.x, range.right());
    if (range.height != 0)
        displacement.y = MathUtils::trimNumberEx(displacement.y, range.y, range.bottom());
    return displacement;
}

} // namespace quintfell
