#include "ui/container/ui_node_rect.h"

#include "core/math/numbers.h"
#include "graphics/quad_batch.h"

namespace quintfell {

static double shareBeforePanel(std::string_view word, std::string_view start, std::string_view end) {
    return shareBefore(word == start ? Align::START : word == end ? Align::END : Align::CENTER);
}

UINodeRect::UINodeRect(const Archive& archive)
    : UINodeBase(archive),
      cfg_offset{archive.getNumber("dx"), archive.getNumber("dy")},
      cfg_extra{archive.getNumber("dw"), archive.getNumber("dh")},
      cfg_shareBefore{shareBeforePanel(archive.getString("align"), "left", "right"),
                      shareBeforePanel(archive.getString("valign"), "top", "bottom")},
      m_panel(archive),
      m_panelUpdated(m_panel.setOnResUpdateCallBack([this] { needArrange(); })) {
    m_panel.node().attachTo(node(), 0);
}

// Places the panel on whole units.
void UINodeRect::arrange() {
    UINodeBase::arrange();
    const Size size{format().width(), format().height()};
    m_panel.resize({size.width + cfg_extra.width, size.height + cfg_extra.height});
    m_panelPlace.x = toInt32((size.width - m_panel.realWidth()) * cfg_shareBefore.x + cfg_offset.x);
    m_panelPlace.y = toInt32((size.height - m_panel.realHeight()) * cfg_shareBefore.y + cfg_offset.y);
    m_panel.node().move(m_panelPlace.x, m_panelPlace.y);
}

void UINodeRect::update(const UIData& data) {
    if (const auto* color = std::get_if<UIColor>(&data))
        m_panel.applyColor(color->color);
    else
        UINodeBase::update(data);
}

void UINodeRect::drawDebug(QuadBatch& canvas) const {
    UINodeBase::drawDebug(canvas);
    canvas.addOutline({m_panelPlace.x, m_panelPlace.y, m_panel.realWidth(), m_panel.realHeight()}, 0xFFFF00, 0.5);
}

} // namespace quintfell
