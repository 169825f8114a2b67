#pragma once

#include "graphics/display_node.h"
#include "platform/window/keystroke.h"

#include <string_view>

namespace quintfell {

// A node that receives the keyboard's input while it has the focus. Only one node has the focus at a time. A press
// outside the node ends the focus before the press is handled, so that the typed text is complete by then.
class KeyboardNode : public DisplayNode {
public:
    // Returns the node with the focus, or null.
    static KeyboardNode* focused();

    bool hasFocus() const { return focused() == this; }

    void takeFocus();
    void dropFocus();

    // If this returns true, only dropFocus() ends the focus, neither a press nor another node.
    virtual bool holdsOnToFocus() const { return false; }

    // Receives typed characters in UTF-8.
    virtual void onText(std::string_view text) = 0;
    virtual void onKeystroke(const Keystroke& keystroke) = 0;

protected:
    virtual void onFocusIn() {}
    virtual void onFocusOut() {}
};

} // namespace quintfell
