#pragma once

#include "core/events/callbacks.h"
#include "display/text/text_input.h"

#include <functional>
#include <string>

namespace quintfell {

// A text field of a window, into which the player can write.
class NativeTextInputLabel final : public TextInput {
public:
    // Calls textEntered when the player leaves the field, and in a field with one line also at Enter.
    NativeTextInputLabel(const Archive& archive, std::function<void(const std::string&)> textEntered,
                         std::function<void()> focusedIn = {});

    // The owner must call this when the field has appeared on the screen. A field that wants the focus takes it only
    // then, because it would lose it while it is invisible.
    void onAppeared();

    void onKeystroke(const Keystroke& keystroke) override;

protected:
    void onFocusIn() override;
    void onFocusOut() override;

private:
    bool cfg_multiline;
    bool cfg_askForFocus;
    Callbacks<const std::string&> m_textEntered;
    Callbacks<> m_focusedIn;
};

} // namespace quintfell
