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

    explicit ProgressBarRender(Type type);

    // Its size from "width" and "height" without "hpadding" and "vpadding" at their sides, and "progressOffset".
    void serialize(const Archive& description) override;

    // A thickness of 0 leaves each piece its own.
    void setSize(double width, double height) override;

    // With an offset the bar shows something at progress 0 already; a column has none.
    void setProgressOffset(double offset);

    void setRange(double min, double max) override;
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;
    void setProgress(double begin, double end) override;
    Color color() const override { return m_color; }
    void applyColor(Color color) override;
    Rectangle bounds() const override;

private:
    bool vertical() const { return m_type == Type::VERTICAL; }

    // How thick a piece is drawn.
    double thicknessOf(const TileQuad& piece) const;

    std::string_view className() const { return vertical() ? "[ProgressColumnRender]" : "[ProgressBarRender]"; }
    void build();
    void drawPiece(const TileQuad& piece, const TileSpan& along);

    Type m_type;
    double m_length = 0;
    double m_thickness = 0;
    double m_offset = 0;
    double m_progress = 0;
    Color m_color = WHITE;
    std::array<TileQuad, 3> m_pieces;
    QuadBatch m_batch;
};

} // namespace quintfell
