#pragma once

#include "core/serialization/archive.h"
#include "display/animation/transform_movie.h"
#include "display/frames/frame_loader.h"
#include "display/frames/movie.h"
#include "graphics/visual.h"

#include <memory>
#include <optional>
#include <string_view>

namespace quintfell {

// A picture, or a short film of pictures, from a resource. The resource also describes the placement, the colour, the
// blend mode and perhaps a track along which the picture moves. The owner adds its own placement. It may replace the
// colour and the blend mode, and change the resource at any time.
class Animation : public IAnimatedElement, public ISerializable {
public:
    explicit Animation(std::string_view resId = {});

    // Reads "resource" and the optional "color".
    static std::unique_ptr<Animation> create(const Archive& archive);
    void serialize(const Archive& archive) override;

    // Returns the blend mode that the description of a picture names.
    static BlendMode describedBlendMode(const Archive& desc);

    // Shows another resource as soon as it is loaded. With the same resource, the animation only completes once more.
    void switchResource(std::string_view resId);

    // Replaces the resource's own description until the next load. Does nothing while a resource is loading.
    void setDesc(const Archive& desc);

    bool basedOnSameResource(std::string_view resId) const { return m_frameLoader.isSameResource(resId); }
    DisplayNode& node() override { return m_node; }
    void move(double x, double y) { m_node.move(x, y); }

    // Converts a point of the node to stage coordinates.
    Point globalCoords(Point shift = {}) const { return m_node.localToGlobal(shift); }

    void setTransform(const Transform& transform) override;
    void applyColor(Color color) override;
    void applyBlendMode(BlendMode mode);

    // Shows only a part of the picture, which is given in fractions.
    void crop(const Rectangle& part) { m_movie.crop(part); }

    Rectangle bounds() const override;

    // The bounds of the picture without any placement.
    Rectangle originalBounds() const { return m_movie.frame().originalBound; }

    void tick() override;

    bool complete() const override { return m_complete; }

    int getFramesLenght() const override;

    // Jumps to a random frame, so that several equal animations don't move in step. Only works after loading.
    void randomize();

    DebugNodeInfo debug_nodeInfo() const { return m_frameLoader.debug_nodeInfo(); }

private:
    void onFramesLoaded();
    void applyDesc(const Archive& desc);
    void onTrackUpdated();
    void onContentReady();
    void look();
    void place();

    DisplayNode m_node;
    Movie m_movie;
    Archive m_desc;
    Transform m_descTransform;
    Transform m_transform;
    std::optional<Color> m_color;         // set by the owner; otherwise the description's counts
    std::optional<BlendMode> m_blendMode; // set by the owner; otherwise the description's counts
    bool m_ready = false; // true once the resource and its track have loaded or failed; only then can it complete
    bool m_complete = false;
    const IResHandler* m_trackResource = nullptr; // lives as long as the program
    bool m_awaitsTrack = false;
    TransformMovie m_track;
    FrameLoader m_frameLoader;
    Subscription m_trackListener;
};

} // namespace quintfell
