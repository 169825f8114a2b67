#include "platform/text/text_layout.h"

#include "platform/text/pango_context.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

namespace {

// Letters are placed at half pixels: the text is drawn this many times as wide, and the columns are then averaged. With
// whole pixels, the gaps in small texts would be uneven.
constexpr int FINENESS = 2;

// The longest side of a drawing, in pixels. The rest of a larger text is cut off. We expect that GPUs allow this size.
constexpr double LONGEST_SIDE = 4096;

// Converts between the lengths of a text in its own size and those in SETTING_SIZE, in which all texts are laid out.
class Measure {
public:
    explicit Measure(double size) : m_zoom(size / SETTING_SIZE) {}

    double zoom() const { return m_zoom; }

    double fromPango(int units) const { return units * m_zoom / PANGO_SCALE; }

    Rectangle fromPango(const PangoRectangle& r) const {
        return {fromPango(r.x), fromPango(r.y), fromPango(r.width), fromPango(r.height)};
    }

    int toPango(double length) const {
        return static_cast<int>(std::lround(std::clamp(length / m_zoom, -1e6, 1e6) * PANGO_SCALE));
    }

private:
    double m_zoom;
};

class Attributes {
public:
    void add(PangoAttribute* attribute, std::size_t begin = 0, std::size_t end = G_MAXUINT) {
        attribute->start_index = static_cast<guint>(begin);
        attribute->end_index = static_cast<guint>(end);
        pango_attr_list_insert(m_list.get(), attribute);
    }

    void add(const RichText::Span& span, Measure measure) {
        const auto addToSpan = [&](PangoAttribute* attribute) { add(attribute, span.begin, span.end); };
        if (span.color)
            addToSpan(pango_attr_foreground_new(part(*span.color, 16), part(*span.color, 8), part(*span.color, 0)));
        if (span.size)
            addToSpan(pango_attr_size_new_absolute(measure.toPango(*span.size)));
        if (span.bold)
            addToSpan(pango_attr_weight_new(PANGO_WEIGHT_BOLD));
        if (span.italic)
            addToSpan(pango_attr_style_new(PANGO_STYLE_ITALIC));
        if (span.underline)
            addToSpan(pango_attr_underline_new(PANGO_UNDERLINE_SINGLE));
    }

    PangoAttrList* list() const { return m_list.get(); }

private:
    static guint16 part(Color color, int shift) { return static_cast<guint16>(((color >> shift) & 0xFF) * 0x101); }

    std::unique_ptr<PangoAttrList, decltype(&pango_attr_list_unref)> m_list{pango_attr_list_new(),
                                                                            &pango_attr_list_unref};
};

// Calls `visit` with each line and its extent.
template <class Visit>
void forEachLine(PangoLayout* layout, Measure measure, Visit visit) {
    const std::unique_ptr<PangoLayoutIter, decltype(&pango_layout_iter_free)> line(pango_layout_get_iter(layout),
                                                                                   &pango_layout_iter_free);
    do {
        PangoRectangle extent;
        pango_layout_iter_get_line_extents(line.get(), nullptr, &extent);
        visit(line.get(), measure.fromPango(extent));
    } while (pango_layout_iter_next_line(line.get()));
}

// Returns a rectangle of whole pixels around `r`, with two more pixels on each side. They are needed because lines are
// moved to whole pixels and hinted letters are slightly larger than their outlines.
Rectangle onPixels(const Rectangle& r, double scale) {
    const double left = std::floor(r.x * scale) - 2;
    const double top = std::floor(r.y * scale) - 2;
    return {left, top, std::min(std::ceil(r.right() * scale) + 2 - left, LONGEST_SIDE),
            std::min(std::ceil(r.bottom() * scale) + 2 - top, LONGEST_SIDE)};
}

// Averages the narrow columns into pixels.
Bitmap bitmapOf(cairo_surface_t* surface, int width, int height) {
    constexpr std::uint32_t EVEN = 0x00FF00FF; // selects two of the four colour bytes, which are added at the same time
    constexpr std::uint32_t HALF = 0x00010001 * (FINENESS / 2);
    cairo_surface_flush(surface);
    const unsigned char* row = cairo_image_surface_get_data(surface);
    Bitmap bitmap = Bitmap::transparent(width, height);
    std::uint8_t* out = bitmap.pixels.data();
    for (int y = 0; y < height; ++y, row += cairo_image_surface_get_stride(surface)) {
        const auto* fine = reinterpret_cast<const std::uint32_t*>(row);
        for (int x = 0; x < width; ++x, out += 4) {
            std::uint32_t redBlue = HALF;
            std::uint32_t alphaGreen = HALF;
            for (int i = 0; i < FINENESS; ++i, ++fine) {
                redBlue += *fine & EVEN;
                alphaGreen += (*fine >> 8) & EVEN;
            }
            redBlue /= FINENESS;
            alphaGreen /= FINENESS;
            out[0] = static_cast<std::uint8_t>(redBlue >> 16);
            out[1] = static_cast<std::uint8_t>(alphaGreen);
            out[2] = static_cast<std::uint8_t>(redBlue);
            out[3] = static_cast<std::uint8_t>(alphaGreen >> 16);
        }
    }
    return bitmap;
}

} // namespace

TextAlign textAlignFromString(std::string_view name) {
    if (name == "center")
        return TextAlign::CENTER;
    return name == "right" ? TextAlign::RIGHT : TextAlign::LEFT;
}

std::string validUtf8(std::string_view text) {
    if (text.empty()) // its pointer may be null then, which the library refuses
        return {};
    const std::unique_ptr<char, decltype(&g_free)> valid(
        g_utf8_make_valid(text.data(), static_cast<gssize>(text.size())), &g_free);
    return valid.get();
}

TextLayout::TextLayout(const RichText& text, const TextStyle& style, double width, TextWrap wrap)
    : m_layout(pango_layout_new(pangoContext()), GObjectUnref()), m_size(std::max(style.size, 1.0)) {
    static constexpr PangoAlignment ALIGNMENTS[] = {PANGO_ALIGN_LEFT, PANGO_ALIGN_CENTER, PANGO_ALIGN_RIGHT};
    const Measure measure(m_size);
    PangoLayout* layout = m_layout.get();
    pango_layout_set_text(layout, validUtf8(text.text).c_str(), -1);
    pango_layout_set_font_description(layout, describeFont(style.font.c_str()).get());
    pango_layout_set_alignment(layout, ALIGNMENTS[static_cast<std::size_t>(style.align)]);
    pango_layout_set_spacing(layout, measure.toPango(style.leading));
    if (wrap != TextWrap::NONE) {
        pango_layout_set_width(layout, measure.toPango(std::max(width, 0.0)));
        pango_layout_set_wrap(layout, wrap == TextWrap::WORDS ? PANGO_WRAP_WORD : PANGO_WRAP_WORD_CHAR);
        if (style.lines > 0) {
            pango_layout_set_height(layout, -style.lines);
            pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
        }
    }

    Attributes attributes;
    attributes.add({.begin = 0, .end = G_MAXUINT, .color = style.color, .size = {}, .underline = style.underline},
                   measure);
    attributes.add(pango_attr_insert_hyphens_new(FALSE));
    if (!style.kerning)
        attributes.add(pango_attr_font_features_new("kern=0"));
    for (const RichText::Span& span : text.spans)
        attributes.add(span, measure);
    pango_layout_set_attributes(layout, attributes.list());
}

Rectangle TextLayout::bounds() const {
    PangoRectangle extent;
    pango_layout_get_extents(m_layout.get(), nullptr, &extent);
    return Measure(m_size).fromPango(extent);
}

int TextLayout::lineCount() const {
    return pango_layout_get_line_count(m_layout.get());
}

std::vector<double> TextLayout::lineTops() const {
    std::vector<double> tops;
    forEachLine(m_layout.get(), Measure(m_size),
                [&](PangoLayoutIter*, const Rectangle& line) { tops.push_back(line.y); });
    return tops;
}

Rectangle TextLayout::caretAt(std::size_t place) const {
    PangoRectangle caret;
    pango_layout_get_cursor_pos(m_layout.get(), static_cast<int>(place), &caret, nullptr);
    return Measure(m_size).fromPango(caret);
}

std::size_t TextLayout::placeAt(Point point) const {
    const Measure measure(m_size);
    int index = 0;
    int signsAfter = 0;
    pango_layout_xy_to_index(m_layout.get(), measure.toPango(point.x), measure.toPango(point.y), &index, &signsAfter);
    const char* text = pango_layout_get_text(m_layout.get());
    return static_cast<std::size_t>(g_utf8_offset_to_pointer(text + index, signsAfter) - text);
}

// Asks the library for the position, because a letter may consist of several characters.
std::size_t TextLayout::placeBeside(std::size_t place, TextUnit unit, int step) const {
    int count = 0;
    const PangoLogAttr* characters = pango_layout_get_log_attrs_readonly(m_layout.get(), &count);
    const auto begins = [&](long character) {
        return unit == TextUnit::WORD ? characters[character].is_word_start : characters[character].is_cursor_position;
    };
    const char* text = pango_layout_get_text(m_layout.get());
    const long end = count - 1;
    long character = g_utf8_pointer_to_offset(text, text + place);
    do
        character = std::clamp(character + step, 0L, end);
    while (character != 0 && character != end && !begins(character));
    return static_cast<std::size_t>(g_utf8_offset_to_pointer(text, character) - text);
}

std::vector<Rectangle> TextLayout::areaOf(std::size_t begin, std::size_t end) const {
    const Measure measure(m_size);
    std::vector<Rectangle> area;
    forEachLine(m_layout.get(), measure, [&](PangoLayoutIter* iterator, const Rectangle& extent) {
        PangoLayoutLine* line = pango_layout_iter_get_line_readonly(iterator);
        const auto lineBegin = static_cast<std::size_t>(line->start_index);
        const std::size_t lineEnd = lineBegin + static_cast<std::size_t>(line->length);
        if (end <= lineBegin || begin > lineEnd)
            return;
        int* ranges = nullptr;
        int count = 0;
        pango_layout_line_get_x_ranges(line, static_cast<int>(std::max(begin, lineBegin)),
                                       static_cast<int>(std::min(end, lineEnd)), &ranges, &count);
        for (int i = 0; i < count; ++i)
            area.push_back({measure.fromPango(ranges[2 * i]), extent.y,
                            measure.fromPango(ranges[2 * i + 1] - ranges[2 * i]), extent.height});
        g_free(ranges);
    });
    return area;
}

const TextLayout::Drawing& TextLayout::draw(double scale) const {
    if (m_whole->scale != scale)
        *m_whole = {scale, draw(scale, {-1e5, -1e5, 2e5, 2e5})};
    return m_whole->drawing;
}

TextLayout::Drawing TextLayout::draw(double scale, const Rectangle& part) const {
    const Measure measure(m_size);
    PangoRectangle ink;
    pango_layout_get_extents(m_layout.get(), &ink, nullptr);
    const Rectangle shown = measure.fromPango(ink).intersection(part);
    if (shown.empty())
        return {};
    const Rectangle pixels = onPixels(shown, scale);
    const int width = static_cast<int>(pixels.width);
    const int height = static_cast<int>(pixels.height);

    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width * FINENESS, height), &cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface.get()), &cairo_destroy);
    cairo_scale(cairo.get(), FINENESS, 1);
    cairo_translate(cairo.get(), -pixels.x, -pixels.y);
    cairo_scale(cairo.get(), scale, scale);
    cairo_rectangle(cairo.get(), part.x, part.y, part.width, part.height);
    cairo_clip(cairo.get());
    cairo_scale(cairo.get(), measure.zoom(), measure.zoom());
    forEachLine(m_layout.get(), measure, [&](PangoLayoutIter* line, const Rectangle& extent) {
        if (extent.y - extent.height > shown.bottom() || extent.bottom() + extent.height < shown.y)
            return;
        const double baseline = std::round(measure.fromPango(pango_layout_iter_get_baseline(line)) * scale) / scale;
        cairo_move_to(cairo.get(), extent.x / measure.zoom(), baseline / measure.zoom());
        pango_cairo_show_layout_line(cairo.get(), pango_layout_iter_get_line_readonly(line));
    });
    return {bitmapOf(surface.get(), width, height),
            {pixels.x / scale, pixels.y / scale, pixels.width / scale, pixels.height / scale}};
}

} // namespace quintfell
