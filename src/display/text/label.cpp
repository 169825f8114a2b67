#include "display/text/label.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/serialization/archive.h"
#include "display/text/font_ref.h"

#include <algorithm>

namespace quintfell {

// The smallest size of a box or a font.
static constexpr double LEAST_SIZE = 4;

std::unique_ptr<Label> Label::create(const Archive& archive) {
    std::unique_ptr<ITextSource> source;
    if (archive.hasKey("res"))
        source = std::make_unique<TextSourceResource>(archive.getString("res"));
    else if (archive.hasKey("text"))
        source = std::make_unique<TextSourceString>(archive.getString("text"));
    else
        source = archive.getObject<ITextSource>("source");
    return createWithSource(archive, std::move(source));
}

std::unique_ptr<Label> Label::createWithSource(const Archive& archive, std::unique_ptr<ITextSource> source) {
    TextField::Look look;
    look.autoSize = archive.getBool("autosize");
    if (!archive.hasKey("width") || (!archive.hasKey("height") && !look.autoSize))
        Logger::error("Not specified width or height in Label.create(ar)");
    look.width = archive.getNumber("width");
    look.height = archive.getNumber("height");
    look.maxWidth = archive.getNumber("maxWidth");
    look.style.lines = archive.getInteger("lines");
    look.autoWidth = archive.getBool("autowidth");
    look.border = archive.getBool("border");
    look.fontFallback = archive.getBool("fallback");
    look.verticalAlign = verticalAlignFromString(archive.getString("valign"));
    look.style.font = fontNameByFontRef(archive.getString("fontref", DEFAULT_FONTREF));
    look.style.size = archive.getInteger("fontsize", 12);
    look.style.align = textAlignFromString(archive.getString("align"));
    look.style.color = toUInt32(archive.getNumber("color", WHITE));
    look.style.underline = archive.getBool("underline");
    look.style.kerning = archive.getBool("kerning");
    look.style.leading = archive.getNumber("leading");

    auto label = std::make_unique<Label>(std::move(source), Point{archive.getNumber("x"), archive.getNumber("y")},
                                         std::move(look));
    label->node().toggleTouchable(archive.getBool("touchable"));
    return label;
}

std::unique_ptr<Label> Label::createWithText(const Archive& archive, std::string_view text) {
    auto label = createWithSource(archive, nullptr);
    label->update(text);
    return label;
}

static TextField::Look withLeastSize(TextField::Look look) {
    for (double* size : {&look.width, &look.height, &look.style.size})
        *size = std::max(*size, LEAST_SIZE);
    return look;
}

Label::Label(std::unique_ptr<ITextSource> source, Point place, TextField::Look look)
    : m_field(withLeastSize(std::move(look))), m_source(std::move(source)) {
    m_field.move(place.x, place.y);
    if (!m_source)
        return;
    m_sourceUpdated = m_source->setUpdateCallback([this] { showSource(); });
    showSource();
}

void Label::showSource() {
    if (!m_source->available())
        return;
    if (m_source->isHtml())
        updateHtml(m_source->text());
    else
        update(m_source->text());
}

void Label::setAutoWidth(bool on) {
    if (on == m_field.autoWidth())
        return;
    m_field.setAutoWidth(on);
    notifyResUpdated();
}

void Label::update(std::string_view text) {
    if (m_field.update(text))
        notifyResUpdated();
}

void Label::updateHtml(std::string_view text) {
    if (m_field.updateHtml(text))
        notifyResUpdated();
}

} // namespace quintfell
