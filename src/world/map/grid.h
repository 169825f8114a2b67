#pragma once

#include "display/animation/animation.h"
#include "graphics/quad_batch.h"
#include "world/map/road.h"

#include <list>

namespace quintfell {

// One drawing of the road: the pictures of its tiles, and for developers the outlines of their cells.
class Grid {
public:
    Grid(const MapConfig& config, const Road& road, std::uint32_t seed, int level);

    DisplayNode& canvas() { return m_canvas; }
    void showDebug(bool show);

private:
    // Stands on its foot, also when its picture comes late.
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
