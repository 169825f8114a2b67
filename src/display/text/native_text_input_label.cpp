#include "display/text/native_text_input_label.h"

#include "core/math/numbers.h"
#include "core/serialization/archive.h"

#include <algorithm>

namespace quintfell {

static TextBox::Look inputLookFrom(const Archive& archive) {
    TextBox::Look look = TextBox::Look::from(archive, "NativeTextInputLabel");
    look.halfwayUp = !archive.getBool("multiline");
    return look;
}

static TextEditor inputEditorFrom(const Archive& archive) {
    return {static_cast<std::size_t>(std::max(0, archive.getInteger("maxChars"))), archive.getBool("multiline")};
}

NativeTextInputLabel::NativeTextInputLabel(const Archive& archive, std::function<void(const std::string&)> textEntered,
                                           std::function<void()> focusedIn)
    : TextInput(inputLookFrom(archive), inputEditorFrom(archive), toUInt32(archive.getNumber("defaultTextColor"))),
      cfg_multiline(archive.getBool("multiline")),
      cfg_askForFocus(archive.getBool("askForFocus")) {
    move(archive.getNumber("x"), archive.getNumber("y"));
    setDefaultText(archive.getString("defaultText"));
    m_textEntered.add(std::move(textEntered)).keepForever();
    if (focusedIn)
        m_focusedIn.add(std::move(focusedIn)).keepForever();
}

void NativeTextInputLabel::onAppeared() {
    if (cfg_askForFocus)
        takeFocus();
}

void NativeTextInputLabel::onFocusIn() {
    TextInput::onFocusIn();
    m_focusedIn.call();
}

void NativeTextInputLabel::onFocusOut() {
    TextInput::onFocusOut();
    m_textEntered.call(std::string(text()));
}

void NativeTextInputLabel::onKeystroke(const Keystroke& keystroke) {
    if (keystroke.keyCode != Key::ENTER || cfg_multiline)
        TextInput::onKeystroke(keystroke);
    else if (keystroke.down && hasFocus())
        m_textEntered.call(std::string(text()));
}

} // namespace quintfell
