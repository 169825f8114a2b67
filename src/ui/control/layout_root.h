#pragma once

#include "ui/layout/layout_node.h"

#include <string_view>
#include <vector>

namespace quintfell {

class IUIAnimatedControl;

// The root of a tree of controls that is read from a resource: a window, or the content of a placeholder. It ticks the
// controls that move, and gathers the wishes for an arrangement until its owner asks.
class LayoutRoot : public LayoutNode {
public:
    // Held while a resource is read. A layout may hold or open others, and by mistake itself.
    class Nesting {
    public:
        explicit Nesting(std::string_view resourceId);
        Nesting(const Nesting&) = delete;
        Nesting& operator=(const Nesting&) = delete;
        ~Nesting();

        // Then that is logged, and the resource must not be read.
        bool tooDeep() const;
    };

    // Builds the tree anew and arranges it.
    void build(const Archive& archive);

    void tickControls();

    // True when an arrangement was wished for, and so was made.
    bool arrangeIfNeeded();

    void needArrange() override { m_needsArrange = true; }
    void showDebug(bool show) override;
    void close() override;

private:
    void arrangeNow();

    std::vector<IUIAnimatedControl*> m_animated; // of the children, and gone with them
    bool m_isBuilt = false;
    bool m_needsArrange = false;
    bool m_showsDebug = false;
};

} // namespace quintfell
