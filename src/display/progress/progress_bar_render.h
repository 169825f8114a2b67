#pragma once

#include "display/panel/tile_quad.h"
#include "display/progress/progress_render.h"

#include <array>
#include <string_view>

namespace quintfell {

// A bar with two caps and a stretched centre. It grows from the left, or from the bottom if it is vertical. A bar that
// is shorter than its caps shows only the outer part of each cap, unless it is of the cropped type.
class ProgressBarRender : public IProgressRender {
public:
    enum class Type {
        HORIZONTAL,
        VERTICAL,
        CROPPED // the bar always has its full length and is uncovered from the left
    };

    // Reads "vertical" and "cropped"; any other text means horizontal.
    static Type typeFromString(std::string_view name);

    explicit ProgressBarRender(Type type);

    // Reads "width", "height" and "progressOffset". "hpadding" and "vpadding" make the bar smaller at each side.
    void serialize(const Archive& description) override;

    // A thickness of 0 keeps the thickness of each piece.
    void setSize(double width, double height) override;

    // Adds an offset to the progress, so that the bar shows something at 0 already. A vertical bar ignores it.
    void setProgressOffset(double offset);

    void setRange(double min, double max) override;
    void setResources(const Frame& begin, const Frame& center, const Frame& end) override;
    void setProgress(double begin, double end) override;
    Color color() const override { return m_color; }
    void applyColor(Color color) override;
    Rectangle bounds() const override;

private:
    bool vertical() const { return m_type == Type::VERTICAL; }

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
