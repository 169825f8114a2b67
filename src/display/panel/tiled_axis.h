#pragma once

#include "display/panel/tile_quad.h"

#include <string_view>
#include <vector>

namespace quintfell {

// How the edge and centre pieces fill the size of a panel.
enum class TileMode {
    EXPAND, // whole tiles; the panel grows until the last one fits
    CROP,   // the last tile is cut off, so that the panel has exactly the requested size
    STRETCH,
    FIT // as many whole tiles as fit; the rest before the right or bottom edge stays empty
};

// Returns EXPAND for an empty name, CROP for "crop", STRETCH for "stretch", and FIT for any other.
TileMode tileModeFromString(std::string_view name);

// Divides a panel along one axis into three bands: left (or top), inner and right (or bottom). The inner band takes the
// space that the other two leave.
class TiledAxis {
public:
    // The lengths of the pieces in the three bands.
    struct Pieces {
        double near;
        double inner;
        double far;
    };

    TiledAxis(TileMode mode, double size, const Pieces& pieces);

    double innerFrom() const { return m_near; }
    double innerTo() const { return m_near + m_inner; }

    double realSize() const { return m_realSize; }

    bool stretched() const { return m_stretched; }

    // Returns the sections that fill a band. The index is 0, 1 or 2.
    std::vector<TileSpan> band(std::size_t index) const;

    // Like band(), for a part of the inner band. Tiles keep their places in the whole band. A stretched piece is
    // stretched to the part.
    std::vector<TileSpan> innerPart(double from, double to) const;

private:
    double m_near;
    double m_inner = 0;
    double m_filled = 0; // the part of the inner band that has tiles
    double m_far;
    double m_tile;
    double m_realSize;
    bool m_stretched;
};

} // namespace quintfell
