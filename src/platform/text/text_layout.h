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

// Reads "left", "center" or "right"; any other text means left.
TextAlign textAlignFromString(std::string_view name);

// Returns the text with a replacement character for each byte of invalid UTF-8.
std::string validUtf8(std::string_view text);

struct TextStyle {
    bool operator==(const TextStyle&) const = default;

    std::string font = "Arial";
    double size = 12;
    Color color = WHITE;
    TextAlign align = TextAlign::LEFT;
    bool underline = false;
    bool kerning = true;
    double leading = 0; // additional space between lines
    int lines = 0;      // the most lines of a paragraph; a longer one ends in dots if it is wrapped; 0 means no limit
};

enum class TextWrap : std::uint8_t {
    NONE,
    WORDS,    // only between words; a long word extends beyond the width
    ANYWHERE, // also within a long word
};

enum class TextUnit : std::uint8_t { LETTER, WORD };

// The layout of a text in lines. All lengths are in the units of the font size and don't depend on the scale; only
// draw() uses pixels. Places in the text are byte offsets. Invalid UTF-8 is shown as replacement characters.
class TextLayout {
public:
    TextLayout(const RichText& text, const TextStyle& style, double width = 0, TextWrap wrap = TextWrap::NONE);

    // The box around all lines, with the full height of the font. A wrapped text is aligned within its width.
    Rectangle bounds() const;

    int lineCount() const;

    // The distances of all lines from the top of the first one.
    std::vector<double> lineTops() const;

    // Returns the caret for a place in the text: a rectangle without width, with the height of the text there.
    Rectangle caretAt(std::size_t place) const;

    // Returns the place whose caret is nearest to the point.
    std::size_t placeAt(Point point) const;

    // Return the beginning of the next or the previous letter or word.
    std::size_t placeAfter(std::size_t place, TextUnit unit) const { return placeBeside(place, unit, 1); }

    std::size_t placeBefore(std::size_t place, TextUnit unit) const { return placeBeside(place, unit, -1); }

    // Returns the rectangles around the text between two places: at least one for each line that isn't empty.
    std::vector<Rectangle> areaOf(std::size_t begin, std::size_t end) const;

    struct Drawing {
        Bitmap bitmap;
        Rectangle place; // the drawing's place in the layout
    };

    // Draws a part of the layout. Letters are sharp if the layout's origin is placed on a whole pixel. The corners of
    // the drawing then lie on whole pixels too.
    Drawing draw(double scale, const Rectangle& part) const;

    // Draws the whole layout. The layout and its copies keep the drawing until another scale is requested.
    const Drawing& draw(double scale) const;

private:
    struct Whole {
        double scale = 0;
        Drawing drawing;
    };

    std::size_t placeBeside(std::size_t place, TextUnit unit, int step) const;

    std::shared_ptr<_PangoLayout> m_layout;
    double m_size; // the font size
    std::shared_ptr<Whole> m_whole = std::make_shared<Whole>();
};

} // namespace quintfell
