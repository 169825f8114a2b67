#pragma once

#include "display/panel/tile_quad.h"
#include "display/panel/tiled_axis.h"

#include <array>
#include <optional>
#include <span>

namespace quintfell {

// Draws a rectangle of any size from nine pieces: four corners, four edges and a centre. The centre may have a hole,
// which never cuts into the corners and edges. A centre that is tiled in both directions can only be left out as a
// whole.
class TiledRectRender : public QuadBatch {
public:
    static constexpr std::size_t PIECES = 9;

    // Sets the pieces, row by row. A frame without a texture leaves its piece empty. Flips mirror the whole panel.
    void setResources(std::span<const Frame, PIECES> frames, bool horizontalFlip, bool verticalFlip);

    void setStretchCropMode(TileMode horizontal, TileMode vertical);
    Color color() const { return m_color; }
    void applyColor(Color color);

    // Rounds the size up to whole units. Does nothing if neither the rounded size nor the hole has changed.
    void setSize(double width, double height, const std::optional<Rectangle>& hole = std::nullopt);

    double width() const { return m_width; }
    double height() const { return m_height; }

    // The real size, which may differ from the requested one.
    double realWidth() const { return m_realWidth; }

    double realHeight() const { return m_realHeight; }

private:
    const TileQuad& piece(std::size_t row, std::size_t column) const { return m_pieces[row * 3 + column]; }

    TiledAxis layAcross() const;
    TiledAxis layDown() const;
    void build();

    // Draws the centre without the hole.
    void drawAround(const Rectangle& openHole, const TiledAxis& across, const TiledAxis& down);

    std::array<TileQuad, PIECES> m_pieces;
    TileMode m_modeH = TileMode::EXPAND;
    TileMode m_modeV = TileMode::EXPAND;
    Color m_color = WHITE;
    double m_width = 0;
    double m_height = 0;
    std::optional<Rectangle> m_hole;
    double m_realWidth = 0;
    double m_realHeight = 0;
};

} // namespace quintfell
