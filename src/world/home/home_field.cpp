#include "world/home/home_field.h"

#include "core/math/math_utils.h"
#include "servermodel/config/game_options.h"

#include <utility>

namespace quintfell {

static Point middleOf(const Rectangle& area) {
    return {area.x + area.width / 2, area.y + area.height / 2};
}

HomeField::HomeField(NodeAnchors& anchors, DisplayNode& layer, Size stage)
    : FieldBase(GameOptions::HOME_FIELD_CONFIG, Fit::HEIGHT, anchors, layer, stage),
      m_zone(config().keys.getRectangle("scrollZone")),
      m_stage(stage),
      m_dragArea(std::make_unique<ScrollDragAdapter>(static_cast<IScrollDragListener&>(*this),
                                                     GameOptions::FIELD_SCROLL_CONFIG)) {
    m_dragArea.attachTo(layer, 0);
    groundCanvas().attachTo(m_dragArea);

    moveToCenter();

    initPositions(POSITION_TYPE_CAT, "catSlots");
    initReserve(POSITION_TYPE_CAT, "moreCatSlots");
    initPositions(POSITION_TYPE_INCUBATOR, "incubatorSlots");
    initPositions(POSITION_TYPE_FACTORY, "factorySlots");
    initPositions(POSITION_TYPE_FISH_STORAGE, "fishStorageSlots");
    initPositions(POSITION_TYPE_SOUL_STORAGE, "soulStorageSlots");
    initPositions(POSITION_TYPE_STARTER_PACK, "starterPackSlots");
}

void HomeField::tick() {
    FieldBase::tick();
    m_dragArea.tick();
    glide();
}

// If the player is looking at a menu, its widget comes to the middle of the stage. Otherwise the point that was there
// stays. If the ground was gliding, that is the point to which it was gliding.
void HomeField::onResize(Size stage) {
    ScrollDragAdapter::of(m_dragArea)->interrupt();
    Point middle = (std::exchange(m_glideGoal, {}).value_or(m_scroll) + middleOfStage()) * (1 / fitScale());
    if (focus().hasMenuInSight())
        middle = middleOf(*focus().menuAnchor());
    m_stage = stage;
    FieldBase::onResize(stage);
    restAround(middle);
}

void HomeField::moveToCenter() {
    restAround(middleOf(m_zone));
}

Rectangle HomeField::scrollLimits() const {
    return {m_zone.x * fitScale(), m_zone.y * fitScale(), m_zone.width * fitScale() - m_stage.width,
            m_zone.height * fitScale() - m_stage.height};
}

Point HomeField::atRest(Point scroll) const {
    const Rectangle limits = scrollLimits();
    return {MathUtils::trimNumberEx(scroll.x, limits.x, limits.right()),
            MathUtils::trimNumberEx(scroll.y, limits.y, limits.bottom())};
}

void HomeField::restAround(Point ground) {
    ScrollDragAdapter::of(m_dragArea)->initBlockSize({m_zone.width * fitScale(), m_zone.height * fitScale()});
    m_scroll = atRest(ground * fitScale() - middleOfStage());
    placeGround(m_scroll);
}

bool HomeField::bringIntoSight(const DisplayNode& node) {
    if (!active())
        return false;
    if (const std::optional<Rectangle> anchor = focus().menuAnchor(); anchor && focus().isInMenu(node)) {
        glideTo(localToGlobal(middleOf(*anchor)));
        return true;
    }
    if (!groundCanvas().contains(&node))
        return false;
    glideTo(node.localToGlobal());
    resetFocus();
    return true;
}

bool HomeField::isInUse() const {
    return ScrollDragAdapter::of(m_dragArea)->isDragged() || focus().hasMenuInSight();
}

void HomeField::follow(Point ground) {
    constexpr double HALF_A_BUILDING = 105;
    const Point place = ground * fitScale() - m_scroll;
    const double room = HALF_A_BUILDING * fitScale();
    if (active() && !isInUse() && (place.x < room || place.x > m_stage.width - room))
        glideTo(place);
}

void HomeField::glideTo(Point onStage) {
    ScrollDragAdapter::of(m_dragArea)->interrupt();
    m_glideGoal = atRest(m_scroll + onStage - middleOfStage());
}

// Moves the ground by a part of the remaining way, so that it slows down towards the goal.
void HomeField::glide() {
    constexpr double SHARE = 0.2;
    if (!m_glideGoal)
        return;
    const Point way = *m_glideGoal - m_scroll;
    if (way.length() > 1)
        setScroll(m_scroll + way * SHARE);
    else
        setScroll(*std::exchange(m_glideGoal, {}));
}

void HomeField::setScroll(Point scroll) {
    if (scroll == m_scroll)
        return;
    m_scroll = scroll;
    placeGround(m_scroll);
}

// A press stops the gliding ground.
std::optional<Rectangle> HomeField::onClick(Point) {
    m_glideGoal.reset();
    const Rectangle limits = scrollLimits();
    return Rectangle{m_scroll.x - limits.right(), m_scroll.y - limits.bottom(), limits.width, limits.height};
}

void HomeField::onDragStart(Point displacement) {
    m_dragStart = m_scroll;
    onDragMove(displacement);
}

// The ground doesn't move along an axis on which the whole zone is visible.
void HomeField::onDragMove(Point displacement) {
    constexpr double LEAST_ROOM = 1e-3;
    const Rectangle limits = scrollLimits();
    const Point dragged = m_dragStart - displacement;
    setScroll(
        {limits.width > LEAST_ROOM ? dragged.x : m_scroll.x, limits.height > LEAST_ROOM ? dragged.y : m_scroll.y});
}

} // namespace quintfell
