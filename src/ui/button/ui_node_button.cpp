/*
 * Places the bars and the content under one canvas, so that a push or hover distorts them
 * together. The style provides the bars and the least width, and the state selects the bar that is
 * attached. Arranging and style updates end in fitToSize, which matches the bars, the pivot and
 * the hit area to the size in the format.
 */
#include "ui/button/ui_node_button.h"

#include "resources/res_pack_manager.h"

#include <algorithm>

namespace quintfell {

UINodeButton::UINodeButton(const Archive& archive)
    : UIClickable(archive), m_bgDw(archive.getNumber("dw")), m_transformer(archive) {
    m_transformer.canvas().attachTo(element().node());
    m_backNode.move(archive.getNumber("dx"), archive.getNumber("dy"));
    m_backNode.attachTo(m_transformer.canvas());
    content().node().attachTo(m_transformer.canvas());
    readStyle(archive.getString("style"));
}

void UINodeButton::update(const UIData& data) {
    UIClickable::update(data);
    const auto* styleId = std::get_if<std::string>(&data);
    if (!styleId || *styleId == m_styleId)
        return;
    readStyle(*styleId);
    // The new style may have removed the bar that was shown or added one for the current state, so
    // the bar is chosen again.
    showBar();
    fitToSize();
}

// Changes the style of the bars. An existing bar keeps its old pictures until the new ones have loaded.
void UINodeButton::readStyle(const std::string& styleId) {
    m_styleId = styleId;
    const Archive style = ResPackManager::getHandlerOrEmpty(styleId).asArchive();
    m_leastWidth = style.getDesc("normal").getNumber("width");
    for (std::size_t i = 0; i < m_back.size(); ++i) {
        const std::string_view key = INTERACTIVE_STATE_KEYS[i];
        // The normal bar is made even if the style lacks it, because normalBar() dereferences it
        // without a check.
        if (i != indexOf(InteractiveState::NORMAL) && !style.hasKey(key)) {
            m_back[i].reset();
            continue;
        }
        if (!m_back[i])
            m_back[i] = createBar();
        m_back[i]->tiles.serialize(style.getDesc(key));
    }
}

std::unique_ptr<UINodeButton::Bar> UINodeButton::createBar() {
    auto bar = std::make_unique<Bar>();
    // The height of the normal bar is part of selfSize, so pictures that arrive later can change
    // the size of the button.
    bar->observer = bar->tiles.setOnResUpdateCallBack([this] { needArrange(); });
    return bar;
}

void UINodeButton::onStateChanged() {
    m_transformer.setState(state());
    showBar();
}

void UINodeButton::showBar() {
    const auto& bar = m_back[indexOf(state())];
    // Empties the node first, so that the bar of the previous state doesn't stay beside the new
    // one.
    m_backNode.clear();
    (bar ? bar->tiles : normalBar()).attachTo(m_backNode);
}

Size UINodeButton::selfSize() const {
    const Size face = UINodeBase::selfSize();
    // Content of 50 by 20 with a least width of 80 and a normal bar 30 high gives 80 by 30.
    return {std::max(face.width, m_leastWidth), std::max(face.height, normalBar().height())};
}

void UINodeButton::arrangeImpl() {
    UINodeBase::arrange(); // NOLINT(bugprone-parent-virtual-call): the direct parent's function has called this one
    fitToSize();
}

void UINodeButton::arrangeUp() {
    UINodeBase::arrangeUp();
    fitToSize();
}

void UINodeButton::fitToSize() {
    const Rectangle box{0, 0, format().width(), format().height()};
    // All bars are resized, including hidden ones, so a change of state needs no new fitting. With
    // a format width of 100 and "dw" of 8 they get 108, while the hit area stays at 100.
    for (const auto& bar : m_back)
        if (bar)
            bar->tiles.setSize(box.width + m_bgDw);
    m_transformer.setBounds(box);
    element().setHitArea(box);
}

void UINodeButton::drawDebug(QuadBatch& canvas) const {
    UINodeBase::drawDebug(canvas);
    canvas.addOutline({m_backNode.x(), m_backNode.y(), normalBar().width(), normalBar().height()}, 0xFFFF00, 0.5);
}

} // namespace quintfell
