#pragma once

#include "core/math/geometry.h"
#include "platform/picture/bitmap.h"
#include "platform/text/rich_text.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct _PangoLayout;

namespace quintfell {

enum class TextAlign : std::uint8_t { LEFT, CENTER, RIGHT };

// By the names of descriptions: "left", "center", "right". Any other gives the left.
TextAlign textAlignFromString(std::string_view name);

// The text with a mark in place of each byte that is no UTF-8, so that places in it can be counted.
std::string validUtf8(std::string_view text);

struct TextStyle {
    bool operator==(const TextStyle&) const = default;

    std::string font = "Arial";
    double size = 12;
    Color color = WHITE;
    TextAlign align = TextAlign::LEFT;
    bool underline = false;
    bool kerning = true;
    double leading = 0; // between lines, beside what the font asks for
    int lines = 0;      // a wrapped text that needs more ends in dots; 0 for any number
};

enum class TextWrap : std::uint8_t {
    NONE,
    WORDS,    // a word that is too long sticks out
    ANYWHERE, // it is cut
};

enum class TextUnit : std::uint8_t { LETTER, WORD };

// A text set in lines. All measures are in the units of the font size and hold for every scale; only draw() knows
// pixels. Places in the text are counted in bytes. What is no valid UTF-8 shows as marks.
class TextLayout {
public:
    TextLayout(const RichText& text, const TextStyle& style, double width = 0, TextWrap wrap = TextWrap::NONE);

    // Around the lines, as high as the font is; a wrapped text lies aligned within its width.
    Rectangle bounds() const;

    int lineCount() const;

    // From the top of the first line.
    std::vector<double> lineTops() const;

    // A line as high as the text there, without width: where a caret stands before this place of the text.
    Rectangle caretAt(std::size_t place) const;

    // The place whose caret is nearest.
    std::size_t placeAt(Point point) const;

    // Where the next letter or word begins, or the one before.
    std::size_t placeAfter(std::size_t place, TextUnit unit) const { return placeBeside(place, unit, 1); }

    std::size_t placeBefore(std::size_t place, TextUnit unit) const { return placeBeside(place, unit, -1); }

    // Around the signs from one place to another, a rectangle or more for each line.
    std::vector<Rectangle> areaOf(std::size_t begin, std::size_t end) const;

    struct Drawing {
        Bitmap bitmap;
        Rectangle place; // in the layout
    };

    // Draws what lies in a part of the layout, or all of it. Letters stand crisp when the layout's origin falls on a
    // whole pixel; so do the corners of the drawing then.
    Drawing draw(double scale, const Rectangle& part) const;

    // The layout and its copies keep this drawing until another scale is asked for.
    const Drawing& draw(double scale) const;

private:
    struct Whole {
        double scale = 0;
        Drawing drawing;
    };

    std::size_t placeBeside(std::size_t place, TextUnit unit, int step) const;

    std::shared_ptr<_PangoLayout> m_layout;
    double m_size; // of the font
    std::shared_ptr<Whole> m_whole = std::make_shared<Whole>();
};

} // namespace quintfell
