#pragma once

#include "ui/layout/layout_node.h"

#include <string_view>
#include <vector>

namespace quintfell {

class IUIAnimatedControl;

// The root of a tree of controls that is read from a resource, such as a window or the content of a placeholder. It
// ticks the animated controls. Requests for an arrangement are collected until the owner calls arrangeIfNeeded().
class LayoutRoot : public LayoutNode {
public:
    // Exists while a resource is read. It detects layouts that contain or open themselves by mistake.
    class Nesting {
    public:
        explicit Nesting(std::string_view resourceId);
        Nesting(const Nesting&) = delete;
        Nesting& operator=(const Nesting&) = delete;
        ~Nesting();

        // Returns true if the nesting is too deep, which is logged already. The resource must not be read then.
        bool tooDeep() const;
    };

    // Builds the tree from the archive and arranges it.
    void build(const Archive& archive);

    void tickControls();

    // Arranges the tree if that was requested. Returns whether it did.
    bool arrangeIfNeeded();

    void needArrange() override { m_needsArrange = true; }
    void showDebug(bool show) override;
    void close() override;

private:
    void arrangeNow();

    std::vector<IUIAnimatedControl*> m_animated; // owned by the tree, like all its controls
    bool m_isBuilt = false;
    bool m_needsArrange = false;
    bool m_showsDebug = false;
};

} // namespace quintfell
