#include "ui/container/ui_rect.h"

namespace quintfell {

UIRect::UIRect(const Archive& archive) : UISizedBase(archive), m_panel(archive) {
    present(m_panel);
    followNamedSize(archive.getString("sizeName"));
}

void UIRect::update(const UIData& data) {
    UISizedBase::update(data);
    if (const auto* size = std::get_if<UISize>(&data))
        resize(enlarged(size->width, size->height));
    else if (const auto* color = std::get_if<UIColor>(&data))
        m_panel.applyColor(color->color);
    else if (const auto* look = std::get_if<Value>(&data); look && look->isMap() && *look != m_pushedLook)
        m_panel.serialize(Archive(m_pushedLook = *look));
}

void UIRect::resize(Size size) {
    m_panel.resize(size);
    checkSize();
}

} // namespace quintfell
