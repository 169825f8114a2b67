#pragma once

#include "graphics/frame.h"
#include "graphics/quad_batch.h"

#include <optional>
#include <span>

namespace quintfell {

// A stretch of a panel along one axis, and the part of a piece that fills it.
struct TileSpan {
    enum class Part {
        WHOLE, // all of the piece, stretched
        NEAR,  // as much as fits, from the piece's left or top edge on
        FAR    // as much as fits, up to the piece's right or bottom edge
    };

    double from;
    double to;
    Part part;
    double skipped = 0; // how much of the piece's near side is left out
};

// One of the pictures of which panels are put together. The transparent border that was cut off a picture counts as
// part of the piece, so that pieces meet as they were drawn.
class TileQuad {
public:
    TileQuad() = default;

    // A frame without a texture makes an empty piece, which draws nothing.
    explicit TileQuad(const Frame& frame, bool horizontalFlip = false, bool verticalFlip = false);

    bool empty() const { return !m_frame.texture; }
    double width() const { return m_frame.originalBound.width; }
    double height() const { return m_frame.originalBound.height; }

    // Draws the piece once for each pair of spans, row by row.
    void draw(QuadBatch& batch, std::span<const TileSpan> across, std::span<const TileSpan> down, Color color) const;

private:
    // What is drawn of a tile along one axis: from where to where, and which part of the frame's region, in fractions.
    struct Shown {
        double from;
        double to;
        double textureFrom;
        double textureTo;
    };

    // The piece along one axis.
    struct Axis {
        double length = 0;
        double contentFrom = 0; // what is left of the picture without its transparent border
        double contentLength = 0;
        bool flipped = false;

        // None when the span shows nothing but transparent border.
        std::optional<Shown> shown(const TileSpan& span) const;
    };

    Frame m_frame;
    TextureLink m_link;
    Axis m_across;
    Axis m_down;
};

} // namespace quintfell
