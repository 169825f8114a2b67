#pragma once

#include "display/text/text_picture.h"
#include "graphics/quad_batch.h"

#include <string>
#include <string_view>

namespace quintfell {

enum class VerticalAlign : std::uint8_t { TOP, CENTER, BOTTOM };

// Reads "top", "center" or "bottom"; any other text means the top.
VerticalAlign verticalAlignFromString(std::string_view name);

// A text in a box, wrapped at the box's width. A text that doesn't fit extends beyond the box.
class TextField : public DisplayNode {
public:
    struct Look {
        TextStyle style;
        VerticalAlign verticalAlign = VerticalAlign::TOP;
        double width = 0;
        double height = 0;
        double maxWidth = 0;    // a text with a wider line is made smaller; 0 means no limit
        bool autoSize = false;  // makes the box as high as the text
        bool autoWidth = false; // makes the box only as wide as the text
        bool border = false;

        // If the font doesn't have all letters of a plain text, shows the whole text in another font, and not just
        // these letters.
        bool fontFallback = false;
    };

    explicit TextField(Look look);

    // Show a plain text, or one with tags (see RichText). Both return true if the owner must update its layout.
    bool update(std::string_view text);
    bool updateHtml(std::string_view text);

    // The text without its tags.
    std::string shownText() const { return m_isHtml ? RichText::fromHtml(m_text).text : m_text; }

    // These change the look of the current text.
    void setColor(Color color) { change(m_look.style.color, color); }
    void setHAlign(TextAlign align) { change(m_look.style.align, align); }
    void setVAlign(VerticalAlign align) { m_look.verticalAlign = align; }
    void setUnderline(bool on) { change(m_look.style.underline, on); }
    bool kerning() const { return m_look.style.kerning; }
    void setKerning(bool on) { change(m_look.style.kerning, on); }
    double leading() const { return m_look.style.leading; }
    void setLeading(double leading) { change(m_look.style.leading, leading); }
    bool autoWidth() const { return m_look.autoWidth; }
    void setAutoWidth(bool on);

    bool fontFallback() const { return m_look.fontFallback; }
    // Switching this on only affects later texts.
    void setFontFallback(bool on);

    // For texts that change all the time, such as timers. The reported width has a reserve of a quarter of the font
    // size, and the owner needs a new layout only when the width has changed by more than that.
    void setDynamic(bool on);

    // The box in its parent's coordinates.
    Rectangle bounds() const;

    // The area of the text itself, in the field's coordinates.
    Rectangle textBounds() const;

protected:
    void draw(Painter& painter) const override;

    Rectangle contentBounds() const override { return {0, 0, width(), height()}; }

private:
    template <class Setting>
    void change(Setting& setting, Setting value) {
        if (setting == value)
            return;
        setting = value;
        layOut();
    }

    bool fits() const;
    TextLayout setInLines(Color color) const;
    void layOut();
    void drawBorder();
    double width() const;
    double height() const;
    double tolerance() const { return m_look.style.size / 4; }
    Point textPlace() const;

    Look m_look;
    std::string m_text;
    bool m_isHtml = false;
    bool m_inFallbackFont = false;
    bool m_dynamic = false;
    bool m_showsMisfit;         // true if a text that doesn't fit is shown in a special colour
    double m_reportedWidth = 0; // the width that a dynamic text has reported; 0 at first
    TextLayout m_layout;
    mutable TextPicture m_picture;
    QuadBatch m_border;
};

} // namespace quintfell
