/*
 * Draws a text as a row of glyph pictures from a bitmap font, fitted and aligned in a box. The
 * text comes from a source that reports its changes, or directly through update. Both ways end in
 * build, which lays out the glyphs, measures and shrinks them, and then calls align. A change of
 * colour or font also runs build, while move needs only align.
 */
#include "display/text/bitmap_label.h"

#include "core/math/numbers.h"
#include "core/serialization/archive.h"
#include "core/text/utf8.h"

#include <algorithm>

namespace quintfell {

std::unique_ptr<BitmapLabel> BitmapLabel::create(const Archive& archive) {
    return createWithSource(archive, archive.getObject<ITextSource>("source"));
}

std::unique_ptr<BitmapLabel> BitmapLabel::createWithText(const Archive& archive, std::string_view text) {
    auto label = createWithSource(archive, nullptr);
    label->update(text);
    return label;
}

std::unique_ptr<BitmapLabel> BitmapLabel::createWithSource(const Archive& archive,
                                                           std::unique_ptr<ITextSource> source) {
    Look look;
    look.place = {archive.getNumber("x"), archive.getNumber("y")};
    look.width = archive.getNumber("width");
    look.height = archive.getNumber("height");
    look.maxWidth = archive.getNumber("maxWidth");
    look.align = textAlignFromString(archive.getString("align"));
    look.verticalAlign = verticalAlignFromString(archive.getString("valign"));
    look.font = BitmapLabelFont::find(archive.getString("font"));
    look.alpha = archive.getNumber("alpha", 1);
    look.color = toUInt32(archive.getNumber("color", WHITE));
    look.spacing = archive.getInteger("spacing");
    return std::make_unique<BitmapLabel>(std::move(source), std::move(look));
}

BitmapLabel::BitmapLabel(std::unique_ptr<ITextSource> source, Look look)
    : m_look(std::move(look)), m_source(std::move(source)) {
    m_letters.attachTo(m_node);
    // Needed because update returns early for an empty text, so that build may not run here.
    align();
    if (m_look.font)
        m_fontChanged = m_look.font->changed().addObserver([this] {
            build();
            notifyResUpdated();
        });
    if (!m_source)
        return;
    m_sourceUpdated = m_source->setUpdateCallback([this] { showSource(); });
    // The callback serves later changes, so the present text is fetched here.
    showSource();
}

void BitmapLabel::showSource() {
    update(m_source->available() ? m_source->text() : "");
}

void BitmapLabel::update(std::string_view text) {
    // An unchanged text causes neither a new layout nor a notification.
    if (m_letters.text == text)
        return;
    m_letters.text = text;
    build();
    notifyResUpdated();
}

void BitmapLabel::applyColor(Color color) {
    if (m_look.color == color)
        return;
    m_look.color = color;
    // The colour is stored with each letter when it is added, so all letters must be added again.
    build();
}

void BitmapLabel::move(double x, double y) {
    m_look.place = {x, y};
    align();
}

// The dx of a glyph also moves all following glyphs. Neither dx nor dy counts in the size of the text.
void BitmapLabel::build() {
    m_letters.reset();
    m_textSize = {};
    int pen = 0;
    std::string_view rest = m_look.font ? m_letters.text : std::string_view();
    while (!rest.empty()) {
        const auto glyph = m_look.font->glyph(takeCharacter(rest));
        // A character without a glyph takes no room and adds no gap.
        if (!glyph)
            continue;
        const int gap = m_letters.empty() ? 0 : m_look.spacing;
        const Rectangle& bound = glyph->frame.originalBound;
        Matrix place;
        place.translate(gap + pen + glyph->dx, glyph->dy);
        m_letters.addFrame(glyph->frame, place, m_look.color, m_look.alpha);
        // Take two glyphs of width 10, a spacing of 2, and a dx of 1 for the first only. They
        // start at 1 and 13, and the pen ends at 23, but the text is 22 wide.
        pen = toInt32(pen + glyph->dx + gap + bound.width);
        m_textSize.width += gap + bound.width;
        m_textSize.height = std::max(m_textSize.height, bound.height);
    }
    // A text 200 wide with a limit of 150 gets the scale 0.75, which also shrinks its height.
    const double scale =
        m_textSize.width > m_look.maxWidth && m_look.maxWidth > 0 ? m_look.maxWidth / m_textSize.width : 1;
    m_textSize = {m_textSize.width * scale, m_textSize.height * scale};
    // The new transform has no offset, so align must follow to put the letters in place.
    m_letters.setTransform(Transform::scaling(scale, scale));
    align();
}

// Aligns the text in its box, on whole units.
void BitmapLabel::align() {
    const auto offset = [](double room, double text, auto alignment) {
        // The value of the alignment counts halves of the free room: with a room of 100 and a text
        // of 40, 1 gives 30 and 2 gives 60. A text larger than its box gives a negative offset.
        return room == 0 ? 0 : toInt32((room - text) * static_cast<int>(alignment) / 2);
    };
    m_letters.move(m_look.place.x + offset(m_look.width, m_textSize.width, m_look.align),
                   m_look.place.y + offset(m_look.height, m_textSize.height, m_look.verticalAlign));
}

// Width and height are chosen separately: a side of 0 takes the size of the text after shrinking.
Rectangle BitmapLabel::bounds() const {
    return {m_look.place.x, m_look.place.y, m_look.width == 0 ? m_textSize.width : m_look.width,
            m_look.height == 0 ? m_textSize.height : m_look.height};
}

} // namespace quintfell
