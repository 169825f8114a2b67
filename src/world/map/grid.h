#pragma once

#include "display/animation/animation.h"
#include "graphics/quad_batch.h"
#include "world/map/road.h"

#include <list>

namespace quintfell {

// The road as it is drawn at one level: the pictures of its tiles, and the outlines of their cells for developers.
class Grid {
public:
    Grid(const MapConfig& config, const Road& road, std::uint32_t seed, int level);

    DisplayNode& canvas() { return m_canvas; }
    void showDebug(bool show);

private:
    // A tile whose picture stands on a point. The picture is placed again when it has loaded late.
    class Tile {
    public:
        Tile(const Road::Tile& tile, DisplayNode& layer);

    private:
        void place();

        Point m_foot;
        Animation m_picture;
        Subscription m_pictureCame;
    };

    void outline(Point cell);

    Diamonds m_diamonds;
    int m_rowsOnScreen;
    int m_columnsOnScreen;
    DisplayNodePassive m_canvas;
    std::list<Tile> m_tiles;
    QuadBatch m_outlines;
};

} // namespace quintfell
