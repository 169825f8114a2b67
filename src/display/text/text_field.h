#pragma once

#include "display/text/text_picture.h"
#include "graphics/quad_batch.h"

#include <string>
#include <string_view>

namespace quintfell {

enum class VerticalAlign : std::uint8_t { TOP, CENTER, BOTTOM };

// By the names of descriptions: "top", "center", "bottom". Any other gives the top.
VerticalAlign verticalAlignFromString(std::string_view name);

// A text in a box, wrapped at its width. What does not fit sticks out.
class TextField : public DisplayNode {
public:
    struct Look {
        TextStyle style;
        VerticalAlign verticalAlign = VerticalAlign::TOP;
        double width = 0;
        double height = 0;
        double maxWidth = 0;    // a text whose line would be wider is set smaller; 0 for any
        bool autoSize = false;  // the box is as high as the text
        bool autoWidth = false; // the box counts as no wider than the text
        bool border = false;

        // A plain text for which the font lacks a letter is shown in another font as a whole, not just that letter.
        bool fontFallback = false;
    };

    explicit TextField(Look look);

    // Shows a plain text, or one with tags (see RichText). Both answer whether the owner should lay out again.
    bool update(std::string_view text);
    bool updateHtml(std::string_view text);

    // Without its tags.
    std::string shownText() const { return m_isHtml ? RichText::fromHtml(m_text).text : m_text; }

    // The look may change while the text is shown.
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
    void setFontFallback(bool on);

    // For texts that change all the time, such as timers: the owner is not asked for changes of the width below a
    // quarter of the font size, and the width that it is told holds as much in reserve.
    void setDynamic(bool on);

    // The box in its parent.
    Rectangle bounds() const;

    // Around the text itself, in the box.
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
    bool m_showsMisfit;         // in a colour of its own
    double m_reportedWidth = 0; // of a dynamic text; 0 until there was one
    TextLayout m_layout;
    mutable TextPicture m_picture;
    QuadBatch m_border;
};

} // namespace quintfell
