#include "graphics/touch_dispatcher.h"

#include "graphics/display_node_touch.h"
#include "graphics/keyboard_node.h"

#include <algorithm>
#include <utility>

namespace quintfell {

static void dropFocusUnless(const DisplayNode* pressed) {
    KeyboardNode* focused = KeyboardNode::focused();
    if (focused && !focused->holdsOnToFocus() && !focused->contains(pressed))
        focused->dropFocus();
}

TouchDispatcher::Nodes TouchDispatcher::nodesAt(Point place) {
    Nodes nodes;
    for (DisplayNode* node = m_tree.hitTest(place); node; node = node->parent())
        if (auto* touch = dynamic_cast<DisplayNodeTouch*>(node); touch && touch->hasAdapter())
            nodes.emplace_back(touch);
    return nodes;
}

TouchDispatcher::Followed& TouchDispatcher::followed(int pointer) {
    const auto known = std::ranges::find(m_followed, pointer, &Followed::pointer);
    return known == m_followed.end() ? m_followed.emplace_back(Followed{pointer, {}}) : *known;
}

void TouchDispatcher::dispatch(std::span<const Pointer> pointers) {
    std::vector<Delivery> deliveries;
    const auto deliveryTo = [&](const Ref<DisplayNodeTouch>& node) -> Delivery& {
        const auto known = std::ranges::find(deliveries, node, &Delivery::node);
        return known == deliveries.end() ? deliveries.emplace_back(Delivery{node, {}}) : *known;
    };
    for (const Pointer& pointer : pointers) {
        if (pointer.phase == PointerPhase::BEGAN)
            dropFocusUnless(m_tree.hitTest(pointer.place));
        Nodes& nodes = followed(pointer.id).nodes;
        const bool looksAnew = pointer.phase == PointerPhase::BEGAN || pointer.phase == PointerPhase::HOVER;
        const Nodes old = looksAnew ? std::exchange(nodes, nodesAt(pointer.place)) : nodes;
        for (const auto& node : nodes)
            deliveryTo(node).pointers.push_back(pointer);
        for (const auto& node : old) // the nodes that the pointer has left get an empty list
            deliveryTo(node);
        if (hasLeft(pointer)) // the next touch of this finger may have another number
            std::erase_if(m_followed, [&](const Followed& left) { return left.pointer == pointer.id; });
    }
    for (const Delivery& delivery : deliveries)
        if (delivery.node)
            delivery.node->take(delivery.pointers);
}

} // namespace quintfell
