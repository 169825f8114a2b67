/*
 * Draws the attachments of a pose as triangles and puts other nodes into slots. show() has to come
 * first, since place() and setContent() use the pose without a check. After each change of the
 * pose, place() moves the bones and then the content that hangs on them. draw() goes through the
 * slots from the lowest up, collects triangles in m_vertices and m_indices, and passes them on
 * when the page or mode changes or a slot holds content.
 */
#include "display/skeleton/skeleton_node.h"

#include <algorithm>
#include <limits>

namespace quintfell {

void SkeletonNode::show(std::shared_ptr<const SkeletonData> data, std::unique_ptr<SkeletonAtlas> atlas) {
    // The keys are slot indexes of the previous skeleton, which may mean other slots in the new
    // one.
    m_contents.clear();
    m_pose = std::make_unique<SkeletonPose>(std::move(data));
    m_atlas = std::move(atlas);
}

void SkeletonNode::place(double scale) {
    m_pose->place(scale);
    for (auto& [slot, content] : m_contents)
        placeContent(slot, content);
}

void SkeletonNode::placeContent(int slot, Content& content) const {
    const int bone = m_pose->data().slots[static_cast<std::size_t>(slot)].bone;
    // A content point 10 below its origin, (0, 10), becomes (0, -10) in the bone's coordinates,
    // where y points up.
    Matrix placement{1, 0, 0, -1, 0, 0}; // turns the y axis back down, so that the content stands upright
    placement.concat(m_pose->placement(bone));
    content.setTransform(Transform(placement, m_pose->tint(slot).alpha));
}

SkeletonNode::Content& SkeletonNode::emptyContent(int slot) {
    // Erasing first drops the old bound and picture, so nothing of them affects the new content. A
    // map keeps its elements in place, so the reference and the attached node stay valid when
    // other slots are filled.
    m_contents.erase(slot);
    Content& content = m_contents[slot];
    content.attachTo(*this);
    placeContent(slot, content);
    return content;
}

void SkeletonNode::setContent(int slot, DisplayNode& node, const std::optional<Rectangle>& boundAndShift) {
    Content& content = emptyContent(slot);
    content.bound = boundAndShift;
    if (boundAndShift)
        content.shifted.move(boundAndShift->x, boundAndShift->y);
    content.shifted.attachTo(content);
    node.attachTo(content.shifted);
}

void SkeletonNode::setContent(int slot, const Frame& frame) {
    Content& content = emptyContent(slot);
    const Rectangle& bound = frame.originalBound;
    content.picture = std::make_unique<Picture>(frame);
    // With x = 10 and a width of 40 the picture moves by -30, which brings its centre to the
    // origin.
    content.picture->move(-bound.x - bound.width / 2, -bound.y - bound.height / 2);
    content.picture->attachTo(content);
}

Rectangle SkeletonNode::contentBounds() const {
    constexpr double FAR = std::numeric_limits<double>::infinity();
    Point least{FAR, FAR};
    Point most{-FAR, -FAR};
    const std::size_t slots = m_pose ? m_pose->data().slots.size() : 0;
    for (std::size_t slot = 0; slot < slots; ++slot) {
        const SkeletonData::Attachment* attachment = m_pose->attachment(static_cast<int>(slot));
        if (!attachment)
            continue;
        const Matrix& placement = m_pose->placement(m_pose->data().slots[slot].bone);
        for (const auto& corner : attachment->corners) {
            const Point point = placement.apply({corner.x, corner.y});
            least = {std::min(least.x, point.x), std::min(least.y, point.y)};
            most = {std::max(most.x, point.x), std::max(most.y, point.y)};
        }
    }
    // Without any corner, the limits are still infinite and the wrong way round, so an empty
    // rectangle is returned.
    return most.x < least.x ? Rectangle() : Rectangle{least.x, least.y, most.x - least.x, most.y - least.y};
}

// Consecutive pictures with the same page and blend mode are passed to the painter together.
void SkeletonNode::draw(Painter& painter) const {
    if (!m_pose)
        return;
    const Texture* page = nullptr;
    BlendMode mode = BlendMode::AUTO;
    const auto flush = [&] {
        if (!m_indices.empty())
            painter.triangles(*page, m_vertices, m_indices, mode);
        m_vertices.clear();
        m_indices.clear();
    };
    for (const int slot : m_pose->drawOrder()) {
        if (const auto content = m_contents.find(slot); content != m_contents.end()) {
            // The triangles collected so far belong to lower slots, so they must be painted before
            // this node to stay beneath it.
            flush();
            painter.node(content->second);
            continue;
        }
        const SkeletonData::Attachment* attachment = m_pose->attachment(slot);
        if (!attachment)
            continue;
        const Texture* nextPage = m_atlas->region(attachment->region).page.get();
        const BlendMode nextMode = m_pose->data().slots[static_cast<std::size_t>(slot)].blendMode;
        // Indices have 16 bits, so a batch holds at most 65536 corners, numbered 0 to 65535. With
        // 65534 collected, a picture of 4 corners starts a new batch.
        const bool fits = m_vertices.size() + attachment->corners.size() <= 0x10000;
        if (nextPage != page || nextMode != mode || !fits)
            flush();
        page = nextPage;
        mode = nextMode;
        add(*attachment, slot);
    }
    flush();
}

void SkeletonNode::add(const SkeletonData::Attachment& attachment, int slot) const {
    const Tint tint = m_tint * m_pose->tint(slot) * attachment.tint;
    if (tint.alpha <= 0)
        return;
    const Color color = tint.color();
    const Matrix& placement = m_pose->placement(m_pose->data().slots[static_cast<std::size_t>(slot)].bone);
    const SkeletonAtlas::Region& region = m_atlas->region(attachment.region);
    const std::size_t first = m_vertices.size();
    for (const auto& corner : attachment.corners) {
        const Point point = placement.apply({corner.x, corner.y});
        m_vertices.push_back({static_cast<float>(point.x), static_cast<float>(point.y),
                              region.u + corner.u * region.width, region.v + corner.v * region.height, color,
                              tint.alpha});
    }
    // The attachment counts its corners from 0, so corner 2 becomes 10 if 8 were collected before.
    // The limit in draw() keeps the sum within 16 bits.
    for (const std::uint16_t corner : attachment.triangles)
        m_indices.push_back(static_cast<std::uint16_t>(first + corner));
}

} // namespace quintfell
