/*
 * Turns a piece and two lists of spans into textured quads. The constructor splits the frame into
 * two independent axes, with the content measured from the edge of the untrimmed picture. draw()
 * asks shown() what each span reveals on its axis and adds a quad where a row and a column both
 * reveal something.
 */
#include "display/panel/tile_quad.h"

#include <algorithm>

namespace quintfell {

TileQuad::TileQuad(const Frame& frame, bool horizontalFlip, bool verticalFlip) : m_frame(frame), m_link(frame.texture) {
    const Rectangle place = frame.place();
    const Rectangle& bound = frame.originalBound;
    // Mirroring swaps the two borders: with a length of 10, content of 5 and a border of 2 before
    // it, flipped content begins at 10 - 5 - 2 = 3.
    const auto axis = [](double length, double from, double contentLength, bool flipped) {
        return Axis{length, flipped ? length - contentLength - from : from, contentLength, flipped};
    };
    m_across = axis(bound.width, place.x - bound.x, place.width, horizontalFlip);
    m_down = axis(bound.height, place.y - bound.y, place.height, verticalFlip);
}

std::optional<TileQuad::Shown> TileQuad::Axis::shown(const TileSpan& span) const {
    const double window = span.part == TileSpan::Part::WHOLE ? length : span.to - span.from;
    // FAR measures back from the end, so a piece of 10 in a span of 6 shows its part from 4 to 10.
    // The other parts begin at the skipped length.
    const double windowFrom = span.part == TileSpan::Part::FAR ? length - window : span.skipped;
    const double shownFrom = std::max(windowFrom, contentFrom);
    const double shownTo = std::min(windowFrom + window, contentFrom + contentLength);
    // Passing this test also means that the window and the content have a length above 0, so the
    // divisions below are defined.
    const bool shows = span.from < span.to && shownFrom < shownTo;
    if (!shows)
        return std::nullopt;

    // The scale differs from 1 only for WHOLE, because the other parts take a window as long as
    // the span.
    const double scale = (span.to - span.from) / window;
    const auto place = [&](double shown) { return span.from + (shown - windowFrom) * scale; };
    const auto texture = [&](double shown) {
        const double fraction = (shown - contentFrom) / contentLength;
        return flipped ? 1 - fraction : fraction;
    };
    return Shown{place(shownFrom), place(shownTo), texture(shownFrom), texture(shownTo)};
}

static Corners cornersBetween(double left, double right, double top, double bottom) {
    // For a flipped texture the right value is below the left one, and the negative width carries
    // the mirroring.
    return cornersOf({left, top, right - left, bottom - top});
}

void TileQuad::draw(QuadBatch& batch, std::span<const TileSpan> across, std::span<const TileSpan> down,
                    Color color) const {
    for (const TileSpan& row : down) {
        const auto y = m_down.shown(row);
        if (!y)
            continue;
        for (const TileSpan& column : across)
            if (const auto x = m_across.shown(column))
                batch.addQuad(m_frame, cornersBetween(x->from, x->to, y->from, y->to),
                              cornersBetween(x->textureFrom, x->textureTo, y->textureFrom, y->textureTo), color);
    }
}

} // namespace quintfell
