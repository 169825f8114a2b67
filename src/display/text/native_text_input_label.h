#pragma once

#include "core/events/callbacks.h"
#include "display/text/text_input.h"

#include <functional>
#include <string>

namespace quintfell {

// A field of a layout that the player writes into.
class NativeTextInputLabel final : public TextInput {
public:
    // What was written is reported when the player leaves the field, and in a field of one line also at Enter.
    NativeTextInputLabel(const Archive& archive, std::function<void(const std::string&)> textEntered,
                         std::function<void()> focusedIn = {});

    // Its owner says when it has come onto the screen, for only there can it keep the focus that it may ask for.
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
