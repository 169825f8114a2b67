#pragma once

#include "display/text/text_box.h"
#include "display/text/text_editor.h"
#include "graphics/display_node_touch.h"
#include "graphics/keyboard_node.h"

#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// A text field with caret, selection and clipboard, which is used for the player's fields and the console's line. While
// it is empty and doesn't have the focus, it shows a hint in its own colour.
class TextInput : public KeyboardNode {
public:
    TextInput(TextBox::Look look, TextEditor editor, Color hintColor = 0);
    ~TextInput() override;

    double width() const { return m_box.width(); }
    double height() const { return m_box.height(); }

    void updateSize(double width, double height);

    const std::string& text() const { return m_editor.text(); }

    // Replaces the text and moves the caret to its end.
    void setText(std::string_view text);
    void selectAll();

    // Sets the hint.
    void setDefaultText(std::string_view text);

    void onText(std::string_view text) override;
    void onKeystroke(const Keystroke& keystroke) override;

protected:
    void onFocusIn() override { showText(); }
    void onFocusOut() override { showText(); }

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

    Color m_color;
    Color m_hintColor;
    std::string m_hint;
    TextEditor m_editor;
    TextBox m_box;
    std::unique_ptr<Caret> m_caret;
    DisplayNodeTouch m_touch;
};

} // namespace quintfell
