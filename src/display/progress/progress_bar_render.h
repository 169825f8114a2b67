#pragma once

#include "display/panel/tile_quad.h"
#include "display/progress/progress_render.h"

#include <array>
#include <string_view>

namespace quintfell {

// A bar of two caps and a stretched centre. It grows from the left, or as a column from the bottom; a bar that is
// shorter than its caps shows the outer part of each.
class ProgressBarRender : public IProgressRender {
public:
    enum class Type {
        HORIZONTAL,
        VERTICAL,
        CROPPED // the whole bar lies there and is uncovered from the left
    };

    // Anything but "vertical" and "cropped" is horizontal.
    static Type typeFromString(std::string_view name);

    // A thickness of 0 leaves each piece its own. With an offset the bar shows something at progress 0 already; a
    // column has none.
    ProgressBarRender(Type type, double width, double height, double progressOffset);

    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;
    void setProgress(double begin, double end) override;
    void applyColor(Color color) override;
    Rectangle bounds() const override;

private:
    bool vertical() const { return m_type == Type::VERTICAL; }

    // How thick a piece is drawn.
    double thicknessOf(const TileQuad& piece) const;

    void build();
    void drawPiece(const TileQuad& piece, const TileSpan& along);

    Type m_type;
    double m_length;
    double m_thickness;
    double m_offset;
    double m_progress = 0;
    Color m_color = WHITE;
    std::array<TileQuad, 3> m_pieces;
    QuadBatch m_batch;
};

} // namespace quintfell
