#pragma once

#include "core/serialization/type_factory.h"
#include "display/frames/frame_group.h"
#include "display/panel/tile_quad.h"
#include "graphics/visual.h"

#include <memory>

namespace quintfell {

// A bar with a left cap, a centre that is repeated a whole number of times, and a right cap. It is the background of
// buttons.
class TiledBar : public IVisual, public ISerializable {
public:
    TiledBar();

    static std::unique_ptr<TiledBar> create(const Archive& archive);

    // Can be called again. The old pictures stay until the new ones have loaded. Without a "width" the length stays.
    void serialize(const Archive& archive) override;

    void setSize(double length);

    // The requested length. The bar has only whole centre pieces, so it may be up to half a piece longer or shorter. It
    // is never shorter than its caps.
    double width() const { return m_length; }

    // The height of the tallest piece; 0 until the pictures have loaded.
    double height() const { return m_height; }

    DisplayNode& node() override { return m_node; }
    Rectangle bounds() const override { return m_node.getBounds(); }

    Color color() const { return m_color; }
    void applyColor(Color color) override;

    DebugNodeInfo debug_nodeInfo() const { return m_frames.debug_nodeInfo(); }

private:
    static constexpr std::size_t PIECES = 3;

    void onLoaded();
    void build();
    void draw(std::size_t piece, std::span<const TileSpan> across);

    DisplayNode m_node;
    std::array<TileQuad, PIECES> m_tiles;
    std::array<QuadBatch, PIECES> m_batches; // each piece has its own blend mode
    double m_length = 0;
    double m_height = 0;
    Color m_color = WHITE;
    FrameGroup m_frames;
};

} // namespace quintfell
