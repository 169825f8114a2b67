#pragma once

#include "graphics/touch_adapter.h"
#include "ui/layout/layout.h"

#include <memory>
#include <vector>

namespace quintfell {

// An item that contains other items. It builds them from the "elements" of a description, which may repeat a block of
// elements, and places them with a layout.
class LayoutNode : public LayoutItem {
public:
    // The adapter receives the touches on everything inside the node.
    explicit LayoutNode(std::unique_ptr<ITouchAdapter> adapter = nullptr);

    // Closes the existing children and builds new ones.
    void serialize(const Archive& archive);

    DisplayNode& node() override { return *m_node; }

    void arrange() override;
    void arrangeUp() override;
    void needArrangeByVisible() override;
    void setVisibleByParent(bool visible) override;
    void forEachControl(const EachControl& visit) override;
    void showDebug(bool show) override;
    void close() override;

private:
    void readClip(const Archive& archive);
    void createItems(const Archive& archive);
    void removeItems();

    // Arranges only this node. Returns true if its size has changed.
    bool arrangeSelf();

    std::unique_ptr<DisplayNode> m_node;
    std::unique_ptr<Layout> m_layout;
    std::vector<std::unique_ptr<LayoutItem>> m_items;
};

} // namespace quintfell
