#include "ui/control/ui_control_base.h"

#include "graphics/quad_batch.h"

#include <optional>

namespace quintfell {

// Reads which of two contradicting votes wins. Returns true for `pro`.
static bool readPriority(const Archive& archive, std::string_view key, std::string_view pro, std::string_view contra) {
    const std::string word = archive.getString(key, contra);
    if (word != pro && word != contra)
        Logger::warning(concat("[UIControlBase] unknown ", key, ": ", word));
    return word == pro;
}

static std::optional<bool> countVotes(bool pro, bool contra, bool proWins) {
    if (!pro && !contra)
        return std::nullopt;
    return proWins ? pro : !contra;
}

UIControlBase::UIControlBase(const Archive& archive)
    : m_drawsDebug(archive.getBool("debug", true)),
      m_debugTag(archive.getString("debugTag")),
      m_visible(archive.getBool("visible", true)),
      m_enabled(archive.getBool("enabled", true)),
      m_showWins(readPriority(archive, "visibilityPriority", "show", "hide")),
      m_enableWins(readPriority(archive, "availabilityPriority", "enable", "disable")),
      m_links(UILink::createList(archive, "links", [this] { updateState(); })) {
    format().serialize(archive.getDesc("format"));
}

UIControlBase::~UIControlBase() = default;

void UIControlBase::begin() {
    m_visible ? show() : hide();
    m_enabled ? enable() : disable();
    updateState();
}

void UIControlBase::show() {
    m_visible = true;
    m_node.setVisible(true);
    needArrangeByVisible();
}

void UIControlBase::hide() {
    m_visible = false;
    m_node.setVisible(false);
    needArrangeByVisible();
}

void UIControlBase::setVisibleByParent(bool visible) {
    if (visible == visibleByParent())
        return;
    LayoutItem::setVisibleByParent(visible);
    updateState();
    needArrangeByVisible();
}

void UIControlBase::updateState() {
    if (!visibleByParent() || m_links.empty())
        return;
    const UIControlState state = UILink::getListState(m_links);
    for (const UIData& data : state.data())
        update(data);
    if (const auto on = countVotes(state.enabled(), state.disabled(), m_enableWins); on && *on != m_enabled)
        *on ? enable() : disable();
    if (const auto on = countVotes(state.visible(), state.hidden(), m_showWins); on && *on != visible())
        *on ? show() : hide();
    debug_trace(" visible=", visible(), " enabled=", m_enabled, " data=", state.data().size());
}

void UIControlBase::update(const UIData& data) {
    if (const auto* position = std::get_if<UIPosition>(&data))
        moveTo(*position);
}

void UIControlBase::moveTo(const UIPosition& position) {
    if (position.global && !parent())
        return;
    Point place{position.x.value_or(0), position.y.value_or(0)};
    if (position.global)
        place = parent()->node().globalToLocal(place);
    const Point before{format().m_userX, format().m_userY};
    place = {position.x ? place.x : before.x, position.y ? place.y : before.y};
    if (place == before)
        return;
    format().m_userX = place.x;
    format().m_userY = place.y;
    arrangeUp();
}

void UIControlBase::showDebug(bool show) {
    m_debugCanvas.reset();
    if (!show || !m_drawsDebug)
        return;
    m_debugCanvas = std::make_unique<QuadBatch>();
    m_debugCanvas->toggleTouchable(false);
    m_debugCanvas->attachTo(m_node);
    drawDebug(*m_debugCanvas);
}

void UIControlBase::drawDebug(QuadBatch& canvas) const {
    canvas.addOutline(format().box(), debugColor(), 0.5);
}

} // namespace quintfell
