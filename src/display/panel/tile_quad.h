#pragma once

#include "graphics/frame.h"
#include "graphics/quad_batch.h"

#include <optional>
#include <span>

namespace quintfell {

// A section of a panel along one axis, and the part of a piece that fills it.
struct TileSpan {
    enum class Part {
        WHOLE, // the whole piece, stretched to the section
        NEAR,  // as much as fits, beginning at the piece's left or top edge
        FAR    // as much as fits, ending at the piece's right or bottom edge
    };

    double from;
    double to;
    Part part;
    double skipped = 0; // the length that is left out at the piece's left or top edge
};

// One of the pictures of which a panel is composed. The transparent border that was cut off the picture counts as part
// of the piece, so that the pieces meet as they were drawn.
class TileQuad {
public:
    TileQuad() = default;

    // A frame without a texture makes an empty piece.
    explicit TileQuad(const Frame& frame, bool horizontalFlip = false, bool verticalFlip = false);

    bool empty() const { return !m_frame.texture; }
    double width() const { return m_frame.originalBound.width; }
    double height() const { return m_frame.originalBound.height; }

    // Draws the piece once for each pair of spans, row by row.
    void draw(QuadBatch& batch, std::span<const TileSpan> across, std::span<const TileSpan> down, Color color) const;

private:
    // The visible part of a tile along one axis: its place, and the part of the frame's region in fractions.
    struct Shown {
        double from;
        double to;
        double textureFrom;
        double textureTo;
    };

    // The measures of the piece along one axis.
    struct Axis {
        double length = 0;
        double contentFrom = 0; // the picture without its transparent border begins here
        double contentLength = 0;
        bool flipped = false;

        // Returns nothing if the span shows only the transparent border.
        std::optional<Shown> shown(const TileSpan& span) const;
    };

    Frame m_frame;
    TextureLink m_link;
    Axis m_across;
    Axis m_down;
};

} // namespace quintfell
