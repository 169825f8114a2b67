#include "ui/control/layout_root.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "ui/control/ui_control_base.h"

namespace quintfell {

static constexpr int MOST_NESTED_RESOURCES = 8;
static int nestedResources = 0;
static bool isCutOff = false; // true from the first refusal until the outermost resource is read

LayoutRoot::Nesting::Nesting(std::string_view resourceId) {
    if (++nestedResources > MOST_NESTED_RESOURCES && !std::exchange(isCutOff, true))
        Logger::error(concat("[LayoutRoot][Nesting] layouts are nested too deep: ", resourceId));
}

LayoutRoot::Nesting::~Nesting() {
    if (--nestedResources == 0)
        isCutOff = false;
}

// After one refusal all others are refused too. Otherwise a layout that holds itself several times would multiply.
bool LayoutRoot::Nesting::tooDeep() const {
    return isCutOff;
}

void LayoutRoot::build(const Archive& archive) {
    m_animated.clear();
    serialize(archive);
    forEachControl([this](UIControlBase& control) {
        if (auto* animated = dynamic_cast<IUIAnimatedControl*>(&control))
            m_animated.push_back(animated);
    });
    m_isBuilt = true;
    arrangeNow();
}

// Uses an index, because a tick may close the tree and empty the list.
void LayoutRoot::tickControls() {
    for (std::size_t i = 0; i < m_animated.size(); ++i) // NOLINT(modernize-loop-convert)
        m_animated[i]->tick();
}

bool LayoutRoot::arrangeIfNeeded() {
    if (!m_isBuilt || !std::exchange(m_needsArrange, false))
        return false;
    arrangeNow();
    return true;
}

void LayoutRoot::arrangeNow() {
    LayoutNode::arrange();
    if (m_showsDebug)
        LayoutNode::showDebug(true);
}

void LayoutRoot::showDebug(bool show) {
    if (std::exchange(m_showsDebug, show) || show)
        LayoutNode::showDebug(show);
}

void LayoutRoot::close() {
    m_animated.clear();
    m_isBuilt = false;
    LayoutNode::close();
}

} // namespace quintfell
