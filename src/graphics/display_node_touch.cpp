/*
 * Turns the pointers of one moment into push, move, pop and hover calls on an adapter. take() is
 * the entry: it sends touches through follow(), gives up the touch in breakOff() if several
 * pointers move, and reports hovering last. m_trackedPointer holds the id of the touch being
 * followed and is empty between touches. A call to the adapter may destroy this node, so the
 * public functions hold their own reference to the adapter during the call.
 */
#include "graphics/display_node_touch.h"

#include <algorithm>
#include <utility>

namespace quintfell {

DisplayNodeTouch::DisplayNodeTouch(std::unique_ptr<ITouchAdapter> adapter) : m_adapter(std::move(adapter)) {}

DisplayNodeTouch::~DisplayNodeTouch() {
    releaseRefs();
    // take() may still be running with its own reference to the adapter. This flag tells it that
    // the node's members are gone.
    if (m_adapter)
        m_adapter->m_ended = true;
}

void DisplayNodeTouch::addHitArea(const Rectangle& rectangle) {
    m_hitAreas.push_back(rectangle);
}

// A touch that is being followed stays tracked, so the adapter still gets its release.
void DisplayNodeTouch::clear() {
    m_hitAreas.clear();
    DisplayNode::clear();
}

Rectangle DisplayNodeTouch::contentBounds() const {
    Rectangle bounds;
    for (const Rectangle& area : m_hitAreas)
        bounds = bounds.united(area);
    return bounds;
}

bool DisplayNodeTouch::hasContentAt(Point local) const {
    return std::ranges::any_of(m_hitAreas, [&](const Rectangle& area) { return area.contains(local); });
}

void DisplayNodeTouch::hoverOff() {
    if (const auto adapter = m_adapter)
        adapter->onHover({}, false);
}

void DisplayNodeTouch::tick() {
    if (const auto adapter = m_adapter)
        adapter->tick();
}

// A pointer that is GONE counts as outside even if its last place lies on the node.
bool DisplayNodeTouch::isInside(const Pointer& pointer) {
    return pointer.phase != PointerPhase::GONE && hitTest(globalToLocal(pointer.place)) != nullptr;
}

void DisplayNodeTouch::take(std::span<const Pointer> pointers) {
    const auto adapter = m_adapter;
    if (!adapter)
        return;
    if (std::ranges::count(pointers, PointerPhase::MOVED, &Pointer::phase) > 1)
        return breakOff(pointers);
    const Pointer* hovering = nullptr;
    for (const Pointer& pointer : pointers) {
        if (pointer.phase == PointerPhase::HOVER)
            hovering = &pointer;
        else
            follow(pointer);
        // The node may have been destroyed in follow(), so the flag is read through the local
        // adapter and no member is touched before this check.
        if (adapter->m_ended)
            return;
    }
    if (hovering)
        adapter->onHover(hovering->place, true);
    else if (!m_trackedPointer && std::ranges::all_of(pointers, hasLeft))
        adapter->onHover({}, false);
}

// Two moving fingers are a gesture for the whole screen, so the node lets go of its touch. For the adapter that is an
// ordinary release, so two fingers that move on one button tap it.
void DisplayNodeTouch::breakOff(std::span<const Pointer> pointers) {
    // The id is cleared before onPop(), since the node may not exist afterwards. Later moves of
    // the same finger are then ignored until a new touch begins.
    const std::optional<int> id = std::exchange(m_trackedPointer, std::nullopt);
    if (!id)
        return;
    const auto tracked = std::ranges::find(pointers, *id, &Pointer::id);
    // The list has at least two moving pointers here, so back() exists. Without a place of its
    // own, the lost touch is released as outside.
    if (tracked == pointers.end())
        m_adapter->onPop(pointers.back().place, false);
    else
        m_adapter->onPop(tracked->place, isInside(*tracked));
}

void DisplayNodeTouch::follow(const Pointer& pointer) {
    if (pointer.phase == PointerPhase::BEGAN && !m_trackedPointer) {
        m_trackedPointer = pointer.id;
        m_adapter->onPush(pointer.place);
    } else if (pointer.id != m_trackedPointer) {
        // An empty m_trackedPointer differs from every id, so moves and releases without a tracked
        // touch end here, as do those of a second finger.
        return;
    } else if (pointer.phase == PointerPhase::MOVED) {
        m_adapter->onMove(pointer.place, isInside(pointer));
    } else {
        m_trackedPointer.reset();
        m_adapter->onPop(pointer.place, isInside(pointer));
    }
}

} // namespace quintfell
