#include "world/home/home_field.h"

#include "core/math/math_utils.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

HomeField::HomeField(NodeAnchors& anchors, DisplayNode& layer, Size stage)
    : FieldBase(GameOptions::HOME_FIELD_CONFIG, Fit::HEIGHT, anchors, layer, stage),
      m_zone(config().keys.getRectangle("scrollZone")),
      m_stage(stage),
      m_dragArea(std::make_unique<ScrollDragAdapter>(static_cast<IScrollDragListener&>(*this),
                                                     GameOptions::FIELD_SCROLL_CONFIG)) {
    m_dragArea.attachTo(layer, 0);
    groundCanvas().attachTo(m_dragArea);

    const Rectangle limits = scrollLimits();
    restAt({limits.x + limits.width / 2, limits.y + limits.height / 2});

    initPositions(POSITION_TYPE_CAT, "catSlots");
    initPositions(POSITION_TYPE_INCUBATOR, "incubatorSlots");
    initPositions(POSITION_TYPE_FACTORY, "factorySlots");
    initPositions(POSITION_TYPE_FISH_STORAGE, "fishStorageSlots");
    initPositions(POSITION_TYPE_SOUL_STORAGE, "soulStorageSlots");
    initPositions(POSITION_TYPE_STARTER_PACK, "starterPackSlots");
}

void HomeField::tick() {
    FieldBase::tick();
    m_dragArea.tick();
}

void HomeField::onResize(Size stage) {
    m_stage = stage;
    FieldBase::onResize(stage);
    restAt(m_scroll);
}

Rectangle HomeField::scrollLimits() const {
    return {m_zone.x * fitScale(), m_zone.y * fitScale(), m_zone.width * fitScale() - m_stage.width,
            m_zone.height * fitScale() - m_stage.height};
}

void HomeField::restAt(Point scroll) {
    ScrollDragAdapter::of(m_dragArea)->initBlockSize({m_zone.width * fitScale(), m_zone.height * fitScale()});
    const Rectangle limits = scrollLimits();
    m_scroll = {MathUtils::trimNumberEx(scroll.x, limits.x, limits.right()),
                MathUtils::trimNumberEx(scroll.y, limits.y, limits.bottom())};
    placeGround(m_scroll);
}

std::optional<Rectangle> HomeField::onClick(Point) {
    const Rectangle limits = scrollLimits();
    return Rectangle{m_scroll.x - limits.right(), m_scroll.y - limits.bottom(), limits.width, limits.height};
}

void HomeField::onDragStart(Point displacement) {
    m_dragStart = m_scroll;
    onDragMove(displacement);
}

// Along an axis on which all of the zone is seen, the ground stays.
void HomeField::onDragMove(Point displacement) {
    constexpr double LEAST_ROOM = 1e-3;
    const Rectangle limits = scrollLimits();
    const Point before = m_scroll;
    if (limits.width > LEAST_ROOM)
        m_scroll.x = m_dragStart.x - displacement.x;
    if (limits.height > LEAST_ROOM)
        m_scroll.y = m_dragStart.y - displacement.y;
    if (m_scroll != before)
        placeGround(m_scroll);
}

} // namespace quintfell
