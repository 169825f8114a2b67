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

// Draws a skeleton as it stands, and between its pictures whatever others have put into its slots.
class SkeletonNode : public DisplayNode {
public:
    // The atlas is complete.
    void show(std::shared_ptr<const SkeletonData> data, std::unique_ptr<SkeletonAtlas> atlas);

    // Null until there is something to show.
    SkeletonPose* pose() const { return m_pose.get(); }

    void setTint(const Tint& tint) { m_tint = tint; }

    // Puts the bones in their places after the pose has changed, and what lies in the slots with them.
    void place(double scale);

    // Shows the node, or the middle of the picture, in place of what the skeleton has in the slot. A rectangle moves
    // the node's origin to its corner, and is what it counts for in the bounds.
    void setContent(int slot, DisplayNode& node, const std::optional<Rectangle>& boundAndShift = std::nullopt);
    void setContent(int slot, const Frame& frame);

protected:
    void draw(Painter& painter) const override;
    Rectangle contentBounds() const override;

    // They are drawn in their slots.
    void drawChildren(Painter&) const override {}

private:
    // Follows the bone of a slot and holds what was put there.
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
    std::map<int, Content> m_contents; // by slot

    // What goes to the painter in one piece; kept for its memory.
    mutable std::vector<Vertex> m_vertices;
    mutable std::vector<std::uint16_t> m_indices;
};

} // namespace quintfell
