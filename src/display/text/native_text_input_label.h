#pragma once

#include "core/events/callbacks.h"
#include "display/text/text_box.h"
#include "display/text/text_editor.h"
#include "graphics/display_node_touch.h"
#include "graphics/keyboard_node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// A field that the player writes into. While it is empty and nobody writes, it shows a hint in a colour of its own.
class NativeTextInputLabel final : public KeyboardNode {
public:
    // What was written is reported when the player leaves the field, and in a field of one line also at Enter.
    NativeTextInputLabel(const Archive& archive, std::function<void(const std::string&)> textEntered,
                         std::function<void()> focusedIn = {});
    ~NativeTextInputLabel() override;

    double width() const { return m_box.width(); }
    double height() const { return m_box.height(); }

    void updateSize(double width, double height);

    const std::string& text() const { return m_editor.text(); }

    void setText(std::string_view text);

    // The hint.
    void setDefaultText(std::string_view text);

    // Its owner says when it has come onto the screen, for only there can it keep the focus that it may ask for.
    void onAppeared();

    void onText(std::string_view text) override;
    void onKeystroke(const Keystroke& keystroke) override;

protected:
    void onFocusIn() override;
    void onFocusOut() override;

private:
    class Touch;
    class Caret;

    void press(Point place);
    void moveCaretTo(Point place, bool selecting);
    bool edit(const Keystroke& keystroke);
    bool useClipboard(Key key);
    void placeHitArea();
    void showText();
    void showMarks();
    void scrollToCaret();

    bool cfg_multiline;
    bool cfg_askForFocus;
    Color cfg_color;
    Color cfg_hintColor;
    std::string m_hint;
    TextEditor m_editor;
    TextBox m_box;
    std::unique_ptr<Caret> m_caret;
    DisplayNodeTouch m_touch;
    Callbacks<const std::string&> m_textEntered;
    Callbacks<> m_focusedIn;
};

} // namespace quintfell
