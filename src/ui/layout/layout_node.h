#pragma once

#include "graphics/touch_adapter.h"
#include "ui/layout/layout.h"

#include <memory>
#include <vector>

namespace quintfell {

// The container of the interface: it builds its children from the "elements" of a description, repeating a block of
// them where that is asked for, and has a layout place them.
class LayoutNode : public LayoutItem {
public:
    // With an adapter, the touches on all that lies inside reach it.
    explicit LayoutNode(std::unique_ptr<ITouchAdapter> adapter = nullptr);

    // Closes the children that it has and builds new ones.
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

    // True when the size has changed.
    bool arrangeSelf();

    std::unique_ptr<DisplayNode> m_node;
    std::unique_ptr<Layout> m_layout;
    std::vector<std::unique_ptr<LayoutItem>> m_items;
};

} // namespace quintfell
