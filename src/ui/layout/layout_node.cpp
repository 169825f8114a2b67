/*
 * Builds a node's children from its description and arranges them with a layout. Sizes go from the
 * leaves up: arrange() visits the children before the node itself, while arrangeUp() starts at one
 * node and climbs only as long as the content size changes. Visibility goes the other way, from
 * the node to its children. A repeated serialize() replaces the children, since it removes the old
 * ones first.
 */
#include "ui/layout/layout_node.h"

#include "core/lifetime/bin.h"
#include "graphics/display_node_touch.h"

#include <algorithm>
#include <cstdint>

namespace quintfell {

LayoutNode::LayoutNode(std::unique_ptr<ITouchAdapter> adapter)
    : m_node(adapter ? std::make_unique<DisplayNodeTouch>(std::move(adapter)) : std::make_unique<DisplayNode>()) {}

void LayoutNode::serialize(const Archive& archive) {
    format().serialize(archive.getDesc("format"));
    removeItems();
    m_node->toggleTouchable(archive.getBool("touchable", true));
    readClip(archive);
    m_layout = Layout::create(archive.getDesc("layout"));
    createItems(archive);

    const bool isReversed = archive.getBool("reverseRenderOrder");
    for (std::size_t i = 0; i < m_items.size(); ++i) {
        // Only the order of attaching is reversed. m_items keeps the order of the description, so
        // the layout places the items the same way.
        LayoutItem& item = *m_items[isReversed ? m_items.size() - 1 - i : i];
        item.setParent(*this);
        item.setVisibleByParent(visibleByParent());
        item.node().attachTo(*m_node);
    }
}

void LayoutNode::readClip(const Archive& archive) {
    if (!archive.hasKey("clip"))
        return m_node->setClipRect(std::nullopt);
    const Rectangle clip = archive.getRectangle("clip");
    const Constraints inset = Constraints::create(archive.getDesc("clipPadding"));
    m_node->setClipRect(
        Rectangle{clip.x + inset.left, clip.y + inset.top, clip.width - inset.across(), clip.height - inset.down()});
}

// Builds the first elements, the copies of the repeated block, and the remaining elements.
void LayoutNode::createItems(const Archive& archive) {
    // With elements A B C D, duplicateStart 1, duplicateParts 2 and duplicate 3, the result is A,
    // B C, B C, B C, D. If "setindex" names an index, startindex 5 and step 2 give the copies 5, 7
    // and 9.
    const Value::List& elements = archive.getArray("elements");
    const std::int64_t count = std::ssize(elements);
    const auto create = [&](const Archive& context, std::int64_t from, std::int64_t to) {
        for (std::int64_t i = std::max<std::int64_t>(from, 0); i < std::min(to, count); ++i)
            if (auto item = context.getArchive(elements[i]).createObject<LayoutItem>())
                m_items.push_back(std::move(item));
    };
    const std::int64_t start = archive.getInteger("duplicateStart");
    const std::int64_t parts = archive.getInteger("duplicateParts", -1);
    const std::string indexName = archive.getIdentifier("setindex");
    const double firstIndex = archive.getInteger("startindex");
    const double step = archive.getInteger("step", 1);

    create(archive, 0, start);
    Archive copy = archive;
    for (int i = 0, copies = archive.getInteger("duplicate", 1); i < copies; ++i) {
        if (!indexName.empty())
            copy = archive.with(indexName, firstIndex + i * step);
        create(copy, start, parts < 0 ? count : start + parts);
    }
    // With a negative duplicateParts, the block has already reached the end. Otherwise the
    // elements after it still see the index of the last copy.
    if (parts > 0)
        create(copy, start + parts, count);
}

void LayoutNode::removeItems() {
    // m_items is emptied first, so nothing that close() sets off can find the old children here.
    for (auto& item : std::exchange(m_items, {})) {
        item->node().detachFromParent();
        item->close();
        Bin::put(std::move(item));
    }
}

// Doesn't remove the children, because the caller may be iterating over them.
void LayoutNode::close() {
    for (const auto& item : m_items)
        item->close();
}

void LayoutNode::arrange() {
    for (const auto& item : m_items)
        item->arrange();
    arrangeSelf();
}

bool LayoutNode::arrangeSelf() {
    if (!m_layout)
        return false;
    const Size content = m_layout->arrange(m_items, format());
    const Size before{std::exchange(format().m_width, content.width), std::exchange(format().m_height, content.height)};
    return content != before;
}

void LayoutNode::arrangeUp() {
    if (arrangeSelf())
        LayoutItem::arrangeUp();
}

void LayoutNode::needArrangeByVisible() {
    // The request of a shown or hidden child ends here if hidden items keep their space.
    if (m_layout && m_layout->arrangeByVisible())
        needArrange();
}

void LayoutNode::setVisibleByParent(bool visible) {
    if (visible == visibleByParent())
        return;
    LayoutItem::setVisibleByParent(visible);
    m_node->setVisible(visible);
    for (const auto& item : m_items)
        item->setVisibleByParent(visible);
    // Needed even if hidden items keep their space, since a hidden text keeps its last size and
    // may have another one when shown.
    needArrange();
}

void LayoutNode::forEachControl(const EachControl& visit) {
    for (const auto& item : m_items)
        item->forEachControl(visit);
}

void LayoutNode::showDebug(bool show) {
    for (const auto& item : m_items)
        item->showDebug(show);
}

} // namespace quintfell
