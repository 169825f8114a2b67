/*
 * Computes the lengths of three bands once, in the constructor, and turns them into spans on
 * request. The mode decides whether the inner band grows, is cut, is stretched or keeps a gap.
 * band() serves the outer bands directly and passes the inner one to innerPart(), which can also
 * cut out a section.
 */
#include "display/panel/tiled_axis.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

TileMode tileModeFromString(std::string_view name) {
    if (name.empty())
        return TileMode::EXPAND;
    if (name == "crop")
        return TileMode::CROP;
    return name == "stretch" ? TileMode::STRETCH : TileMode::FIT;
}

TiledAxis::TiledAxis(TileMode mode, double size, const Pieces& pieces)
    : m_near(pieces.near), m_far(pieces.far), m_tile(pieces.inner), m_stretched(mode == TileMode::STRETCH) {
    const double borders = m_near + m_far;
    if (size < borders) {
        // Both borders shrink in proportion: for a size of 10 and borders of 8 and 12, near
        // becomes 4 and far 6. Other modes keep the borders whole and exceed the size.
        if (mode == TileMode::CROP) {
            m_near = std::ceil(size / borders * m_near);
            m_far = size - m_near;
        }
    } else if (m_tile > 0) {
        m_inner = size - borders;
        // With 25 units left and tiles of 10, EXPAND makes the band 30 long. FIT keeps it at 25
        // but fills 20.
        if (mode == TileMode::EXPAND)
            m_inner = std::ceil(m_inner / m_tile) * m_tile;
        m_filled = mode == TileMode::FIT ? std::floor(m_inner / m_tile) * m_tile : m_inner;
    }
    const double covered = m_near + m_inner + m_far;
    const bool takesAll = mode == TileMode::CROP || mode == TileMode::STRETCH;
    m_realSize = takesAll ? std::max(size, covered) : covered;
}

std::vector<TileSpan> TiledAxis::band(std::size_t index) const {
    if (index == 0)
        return {{0, m_near, TileSpan::Part::NEAR}};
    if (index == 2)
        return {{innerTo(), innerTo() + m_far, TileSpan::Part::FAR}};
    return innerPart(innerFrom(), innerTo());
}

std::vector<TileSpan> TiledAxis::innerPart(double from, double to) const {
    // Without a tile length m_filled is 0, so an inner section ends here, before the division by
    // m_tile.
    to = std::min(to, m_near + m_filled);
    if (from >= to)
        return {};
    if (m_stretched)
        return {{from, to, TileSpan::Part::WHOLE}};
    std::vector<TileSpan> spans;
    // Starts at the tile that contains the section's start. With near 5, tiles of 10 and a start
    // of 18, that is tile 1 at 15, and its first 3 units are skipped.
    for (double i = std::floor((from - m_near) / m_tile); m_near + i * m_tile < to; ++i) {
        const double tile = m_near + i * m_tile;
        const double start = std::max(tile, from);
        spans.push_back({start, std::min(tile + m_tile, to), TileSpan::Part::NEAR, start - tile});
    }
    return spans;
}

} // namespace quintfell
