#pragma once

#include "display/panel/tile_quad.h"

#include <string_view>
#include <vector>

namespace quintfell {

// How the edges and the centre of a panel fill its size.
enum class TileMode {
    EXPAND, // whole tiles: the panel grows to the next whole number of them
    CROP,   // tiles of which the last one is cut off, so that the panel is exactly as large as asked for
    STRETCH,
    FIT // whole tiles, as many as fit: what is left before the far side stays empty
};

// "" expands, "crop" and "stretch" do as they say, and any other word fits.
TileMode tileModeFromString(std::string_view name);

// A panel along one axis: a band for the pieces of the near side, the inner one that fills the rest, and the far one.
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

    // What the panel takes of the axis.
    double realSize() const { return m_realSize; }

    bool stretched() const { return m_stretched; }

    // How the pieces of a band (0, 1, 2) are laid there.
    std::vector<TileSpan> band(std::size_t index) const;

    // The same for a part of the inner band. Tiles stay where they lie in the whole band; a stretched piece is
    // stretched to the part.
    std::vector<TileSpan> innerPart(double from, double to) const;

private:
    double m_near;
    double m_inner = 0;
    double m_filled = 0; // how much of it has tiles
    double m_far;
    double m_tile;
    double m_realSize;
    bool m_stretched;
};

} // namespace quintfell
