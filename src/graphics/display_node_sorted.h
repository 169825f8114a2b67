#pragma once

#include "graphics/display_node.h"

#include <vector>

namespace quintfell {

// An object on a field or on the map. It owns its nodes.
class ISortedObject {
public:
    virtual ~ISortedObject() = default;

    // An object with a greater depth is drawn on top.
    virtual double depth() const = 0;
    virtual DisplayNode& node() = 0;

    // The node that takes the touches for the object.
    virtual DisplayNode& clickArea() = 0;
};

// Keeps the objects of a field sorted by depth, so that they are drawn from back to front. Their click areas lie in a
// separate layer above all pictures, in the same order. So no picture hides a click area, and the areas cover each
// other like the pictures do. Don't attach any other nodes here.
class DisplayNodeSorted : public DisplayNode {
public:
    // With null, click areas aren't attached anywhere.
    explicit DisplayNodeSorted(DisplayNode* clickLayer = nullptr) : m_clickLayer(clickLayer) {}

    // Adds the object above all others of the same depth.
    void insert(ISortedObject& object);

    // Removes the object. If its node has been attached elsewhere meanwhile, it stays there and an error is logged.
    void remove(ISortedObject& object);
    bool removeIfContains(ISortedObject& object);

    // Sorts the object in again; call this when its depth has changed. An object that moves up is placed above others
    // of the same depth, and one that moves down is placed below them.
    void onMoved(ISortedObject& object);

    void clear() override;

private:
    struct Entry {
        ISortedObject* object; // valid as long as the node lives
        Ref<DisplayNode> node;
    };

    // Returns the object's index in the stack, or the stack's size if it isn't there.
    std::size_t find(const ISortedObject& object);
    double depthAt(std::size_t place) const { return m_stack[place].object->depth(); }
    void place(ISortedObject& object, std::size_t index);

    std::vector<Entry> m_stack; // in the same order as the children
    Ref<DisplayNode> m_clickLayer;
};

} // namespace quintfell
