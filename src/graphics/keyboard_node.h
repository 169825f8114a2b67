#pragma once

#include "graphics/display_node.h"
#include "platform/window/keystroke.h"

#include <string_view>

namespace quintfell {

// A node that takes what is typed while it has the focus; one at most has it. A press elsewhere takes the focus away
// before that press is handled, so that what was typed is in place by then.
class KeyboardNode : public DisplayNode {
public:
    // The one that has the focus, if any.
    static KeyboardNode* focused();

    bool hasFocus() const { return focused() == this; }

    void takeFocus();
    void dropFocus();

    // Such a node loses the focus to no press and no other node; only dropFocus() ends it.
    virtual bool holdsOnToFocus() const { return false; }

    // Characters in UTF-8.
    virtual void onText(std::string_view text) = 0;
    virtual void onKeystroke(const Keystroke& keystroke) = 0;

protected:
    virtual void onFocusIn() {}
    virtual void onFocusOut() {}
};

} // namespace quintfell
