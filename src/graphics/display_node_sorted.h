#pragma once

#include "graphics/display_node.h"

#include <vector>

namespace quintfell {

// Something that stands on a field. It owns its nodes, so that they end with it.
class ISortedObject {
public:
    virtual ~ISortedObject() = default;

    // What is deeper lies on top.
    virtual double depth() const = 0;
    virtual DisplayNode& node() = 0;

    // What is touched.
    virtual DisplayNode& clickArea() = 0;
};

// Keeps what stands on a field drawn from the back to the front. The click areas lie in the same order in a layer of
// their own, above all pictures: so they cover each other as the pictures do, and no picture hides one. Nothing else is
// to be attached here.
class DisplayNodeSorted : public DisplayNode {
public:
    // The click layer must live as long as this one; with none, click areas are left alone.
    explicit DisplayNodeSorted(DisplayNode* clickLayer = nullptr) : m_clickLayer(clickLayer) {}

    // Above everything of the same depth.
    void insert(ISortedObject& object);

    // A node that lies elsewhere by now stays there, with an error in the log.
    void remove(ISortedObject& object);
    bool removeIfContains(ISortedObject& object);

    // Call it when an object's depth has changed. One that comes up lies above its equals, one that goes down below.
    void onMoved(ISortedObject& object);

    void clear() override;

private:
    struct Entry {
        ISortedObject* object; // lives as long as its node
        Ref<DisplayNode> node;
    };

    // Its place in the stack, or the stack's size.
    std::size_t find(const ISortedObject& object);
    double depthAt(std::size_t place) const { return m_stack[place].object->depth(); }
    void place(ISortedObject& object, std::size_t index);

    std::vector<Entry> m_stack; // in the order of the children
    Ref<DisplayNode> m_clickLayer;
};

} // namespace quintfell
