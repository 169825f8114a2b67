#pragma once

#include "display/skeleton/skeleton_atlas.h"
#include "display/skeleton/skeleton_pose.h"
#include "graphics/display_node.h"
#include "graphics/painter.h"
#include "graphics/picture.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// Draws a skeleton in its current pose, together with the nodes that were put into its slots.
class SkeletonNode : public DisplayNode {
public:
    // Shows another skeleton. All pictures of the atlas must have loaded.
    void show(std::shared_ptr<const SkeletonData> data, std::unique_ptr<SkeletonAtlas> atlas);

    // Returns null until show() was called.
    SkeletonPose* pose() const { return m_pose.get(); }

    void setTint(const Tint& tint) { m_tint = tint; }

    // Updates the places of the bones and of the content in the slots. Call this after the pose has changed.
    void place(double scale);

    // Replaces the slot's attachment by a node, or by a picture that is centred there. If a rectangle is given, the
    // node is moved so that its origin lies at the rectangle's corner, and the bounds include the rectangle.
    void setContent(int slot, DisplayNode& node, const std::optional<Rectangle>& boundAndShift = std::nullopt);
    void setContent(int slot, const Frame& frame);

protected:
    void draw(Painter& painter) const override;
    Rectangle contentBounds() const override;

    // Does nothing, because draw() draws the children in their slots.
    void drawChildren(Painter&) const override {}

private:
    // The content of a slot, which follows the slot's bone.
    class Content : public DisplayNode {
    public:
        Rectangle getBounds() const override { return bound.value_or(DisplayNode::getBounds()); }

        std::optional<Rectangle> bound;
        DisplayNode shifted;
        std::unique_ptr<Picture> picture;
    };

    Content& emptyContent(int slot);
    void placeContent(int slot, Content& content) const;
    void add(const SkeletonData::Attachment& attachment, int slot) const;

    std::unique_ptr<SkeletonAtlas> m_atlas;
    std::unique_ptr<SkeletonPose> m_pose;
    Tint m_tint;
    std::map<int, Content> m_contents; // the keys are the indexes of the slots

    // Collects the triangles for the painter. These are members only to keep their memory.
    mutable std::vector<Vertex> m_vertices;
    mutable std::vector<std::uint16_t> m_indices;
};

} // namespace quintfell
