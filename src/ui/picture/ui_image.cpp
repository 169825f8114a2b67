/*
 * Shows one Animation whose picture and colour can be replaced through update(). The id of the
 * picture comes from a text or from the "src" of a Value.
 */
#include "ui/picture/ui_image.h"

namespace quintfell {

UIImage::UIImage(const Archive& archive) : UILeafBase(archive, WHITE) {
    m_animation.serialize(archive.getDesc("animation"));
    if (archive.hasKey("transform"))
        m_animation.setTransform(archive.getTransform("transform"));
    present(m_animation);
}

void UIImage::update(const UIData& data) {
    UILeafBase::update(data);
    // An empty text is passed on like any other id, whereas an empty "src" is ignored.
    if (const auto* id = std::get_if<std::string>(&data))
        showPicture(*id);
    else if (const auto* color = std::get_if<UIColor>(&data))
        m_animation.applyColor(color->color);
    else if (const auto* description = std::get_if<Value>(&data); description && !(*description)["src"].text().empty())
        showPicture((*description)["src"].text());
}

void UIImage::showPicture(std::string_view id) {
    // Links may push the same id in every pass, so an unchanged one must not switch the animation
    // again.
    if (!m_animation.basedOnSameResource(id))
        m_animation.switchResource(id);
}

} // namespace quintfell
