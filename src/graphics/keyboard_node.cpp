#include "graphics/keyboard_node.h"

namespace quintfell {

static Ref<KeyboardNode>& holder() {
    static Ref<KeyboardNode> node;
    return node;
}

KeyboardNode* KeyboardNode::focused() {
    return holder().get();
}

void KeyboardNode::takeFocus() {
    if (hasFocus() || (focused() && focused()->holdsOnToFocus()))
        return;
    const Ref<KeyboardNode> self(this);
    if (KeyboardNode* other = focused())
        other->dropFocus();
    if (!self || focused()) // onFocusOut() of the last node may have destroyed this one, or moved the focus
        return;
    holder() = self;
    onFocusIn();
}

void KeyboardNode::dropFocus() {
    if (!hasFocus())
        return;
    holder() = {};
    onFocusOut();
}

} // namespace quintfell
