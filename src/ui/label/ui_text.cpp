/*
 * Shows a text in one of several kinds of label, filled into an optional template. Each new text,
 * whether from the description, a link or a followed resource, goes through setText(), which
 * stores the result in m_text. Then writeLabel() gives the label either m_text or nothing,
 * depending on visibility. So a change of visibility only needs another writeLabel(), and a text
 * set while hidden appears once the control is visible.
 */
#include "ui/label/ui_text.h"

#include "core/text/string_utils.h"
#include "display/text/bitmap_label.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

static std::unique_ptr<ILabel> createLabelOfText(const Archive& archive) {
    if (archive.hasKey("label"))
        return Label::create(archive.getDesc("label"));
    if (archive.hasKey("bitmapLabel"))
        return BitmapLabel::create(archive.getDesc("bitmapLabel"));
    return std::make_unique<DummyLabel>();
}

// If both keys are there, "template" wins. The resource is read only once, so a later reload
// doesn't change the template, and an invalid one means that there is no template.
static std::string readTextTemplate(const Archive& archive) {
    if (archive.hasKey("template") || !archive.hasKey("templateRes"))
        return archive.getString("template");
    const IResHandler& resource = ResPackManager::getHandlerOrEmpty(archive.getString("templateRes"));
    return resource.valid() ? resource.asText() : "";
}

// Ignores the places in the description and the transform, because the layout decides the place.
UIText::UIText(const Archive& archive)
    : UILeafBase(archive, 0x00FF00),
      cfg_html(archive.getBool("html")),
      cfg_template(readTextTemplate(archive)),
      m_label(createLabelOfText(archive)) {
    if (archive.hasKey("transform"))
        m_label->setTransform(archive.getTransform("transform"));
    // Must come after the transform, which could otherwise bring in a place of its own.
    m_label->move(0, 0);
    present(*m_label);

    if (archive.hasKey("res"))
        m_resource.follow(archive.getString("res"));
    else if (archive.getBool("byres"))
        m_resource.follow(archive.getString("text"));
    else
        setText(archive.getString("text"));
}

void UIText::show() {
    UILeafBase::show();
    // The base class goes first because writeLabel() reads visible(). The size is checked last
    // because a visible text is measured by the bounds of its label.
    writeLabel();
    checkSize();
}

void UIText::hide() {
    UILeafBase::hide();
    writeLabel();
}

void UIText::setVisibleByParent(bool visible) {
    UILeafBase::setVisibleByParent(visible);
    writeLabel();
}

void UIText::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* color = std::get_if<UIColor>(&data)) {
        m_label->applyColor(color->color);
    } else if (const auto* alpha = std::get_if<UIAlpha>(&data)) {
        m_label->setAlpha(alpha->alpha);
    } else if (const auto* foreign = std::get_if<UIStringExt>(&data)) {
        m_label->setFontFallback(true);
        setText(foreign->text);
    } else if (const auto* changing = std::get_if<UIStringDynamic>(&data)) {
        m_label->setDynamicText(true);
        setText(changing->text);
    } else if (!m_resource.isFollowing()) {
        takePlain(data);
    } else if (const auto* id = std::get_if<std::string>(&data)) {
        m_resource.follow(*id);
    }
}

// Ends the fallback font and the mode for changing texts, even if the data is no text but, for example, a position.
void UIText::takePlain(const UIData& data) {
    m_label->setFontFallback(false);
    m_label->setDynamicText(false);
    if (const auto* text = std::get_if<std::string>(&data))
        setText(*text);
    else if (const auto* number = std::get_if<double>(&data))
        setText(numberText(*number));
}

void UIText::setText(std::string_view text) {
    std::string filled;
    // The view points into filled, which therefore has to live until the end of the method.
    if (!cfg_template.empty())
        text = filled = StringUtils::substitute(cfg_template, text);
    // m_text starts empty, so a first text that is empty too stops here, and the label keeps the
    // text of its description.
    if (text == m_text)
        return;
    m_text = text;
    m_hasText = true;
    writeLabel();
}

void UIText::writeLabel() {
    if (!m_hasText)
        return;
    const std::string_view letters = visible() ? std::string_view(m_text) : std::string_view();
    cfg_html ? m_label->updateHtml(letters) : m_label->update(letters);
}

} // namespace quintfell
