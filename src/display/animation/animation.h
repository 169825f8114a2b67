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

// A picture, or a short film of pictures, as its resource describes it: where it lies in its own place, its colour, how
// it blends, and perhaps a track along which it moves while it plays. The owner places and colours it on top of that,
// and may give it another resource at any time.
class Animation : public IAnimatedElement, public ISerializable {
public:
    explicit Animation(std::string_view resId = {});

    // From "resource" and, if there is one, "color".
    static std::unique_ptr<Animation> create(const Archive& archive);
    void serialize(const Archive& archive) override;

    // The blend mode that the description of a picture asks for.
    static BlendMode describedBlendMode(const Archive& desc);

    // Shows another resource as soon as it is there, or lets the same one complete again.
    void switchResource(std::string_view resId);

    // In place of the resource's own description, until a resource loads. The one that it has changes nothing.
    void setDesc(const Archive& desc);

    bool basedOnSameResource(std::string_view resId) const { return m_frameLoader.isSameResource(resId); }
    DisplayNode& node() override { return m_node; }
    void move(double x, double y) { m_node.move(x, y); }

    // Where a point of the node lies on the stage.
    Point globalCoords(Point shift = {}) const { return m_node.localToGlobal(shift); }

    void setTransform(const Transform& transform) override;
    void applyColor(Color color) override;
    void applyBlendMode(BlendMode mode);

    // Shows only a part, in fractions of the picture.
    void crop(const Rectangle& part) { m_movie.crop(part); }

    Rectangle bounds() const override;

    // Without any placement.
    Rectangle originalBounds() const { return m_movie.frame().originalBound; }

    void tick() override;

    bool complete() const override { return m_complete; }

    int getFramesLenght() const override;

    // Goes on from any frame, so that many of a kind don't move as one.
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
    std::optional<Color> m_color;         // the owner's; else the description has its say
    std::optional<BlendMode> m_blendMode; // also
    bool m_ready = false;                 // what the resource brings is known and may complete
    bool m_complete = false;
    const IResHandler* m_trackResource = nullptr; // lives as long as the program
    bool m_awaitsTrack = false;
    TransformMovie m_track;
    FrameLoader m_frameLoader;
    Subscription m_trackListener;
};

} // namespace quintfell
