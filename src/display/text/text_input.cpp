/*
 * Edits a text with the pointer, the keyboard and the clipboard. Input changes the editor, which
 * holds the text, the caret and the selection, and the display is then derived from it. A changed
 * text goes through showText(), which gives the box the text or the hint and ends in showMarks(),
 * while a mere move by the pointer goes to showMarks() at once. The box's layout turns points into
 * offsets in the text and back, so it must have the current text before the next input is handled.
 */
#include "display/text/text_input.h"

#include "core/timers/clock.h"
#include "platform/window/window.h"

#include <algorithm>

namespace quintfell {

// Moves the caret to the place of a press, and selects text while the pointer is dragged.
class TextInput::Touch final : public ITouchAdapter {
public:
    explicit Touch(TextInput& field) : m_field(field) {}

    void onPush(Point place) override { m_field.press(place); }

    void onMove(Point place, bool) override { m_field.moveCaretTo(place, true); }

private:
    TextInput& m_field;
};

// The blinking caret, which stays visible while it is being moved.
class TextInput::Caret final : public QuadBatch {
public:
    void show(const Rectangle& place, Color color) {
        reset();
        addRectangle({place.x, place.y, 1, place.height}, color);
        m_movedAt = Clock::now();
    }

protected:
    void draw(Painter& painter) const override {
        constexpr int HALF_PERIOD = 500;
        // An age of 0 to 499 divides to 0 and is drawn, 500 to 999 gives 1 and is hidden, 1000
        // gives 2 and is drawn again. As show() resets the age, a moved caret starts in the
        // visible half.
        if ((Clock::now() - m_movedAt) / HALF_PERIOD % 2 == 0)
            QuadBatch::draw(painter);
    }

private:
    std::int64_t m_movedAt = 0;
};

// m_color is declared before m_box and so reads the colour before look is moved into the box. Keep
// this order of the members.
TextInput::TextInput(TextBox::Look look, TextEditor editor, Color hintColor)
    : m_color(look.style.color),
      m_hintColor(hintColor),
      m_editor(std::move(editor)),
      m_box(std::move(look)),
      m_caret(std::make_unique<Caret>()),
      m_touch(std::make_unique<Touch>(*this)) {
    m_box.attachTo(*this);
    m_caret->attachTo(m_box);
    m_touch.attachTo(*this);
    placeHitArea();
    showText();
}

TextInput::~TextInput() = default;

void TextInput::updateSize(double width, double height) {
    m_box.updateSize(width, height);
    placeHitArea();
    showMarks();
}

void TextInput::placeHitArea() {
    m_touch.clearHitArea();
    m_touch.addHitArea({0, 0, m_box.width(), m_box.height()});
}

void TextInput::setText(std::string_view text) {
    m_editor.setText(validUtf8(text));
    showText();
}

void TextInput::selectAll() {
    m_editor.moveTo(0, false);
    m_editor.moveTo(text().size(), true);
    showMarks();
}

void TextInput::setDefaultText(std::string_view text) {
    m_hint = text;
    showText();
}

void TextInput::press(Point place) {
    // Taking the focus may run code that destroys this field. The test of self then keeps the code
    // from touching its members.
    const Ref<TextInput> self(this);
    takeFocus();
    if (self)
        moveCaretTo(place, false);
}

void TextInput::moveCaretTo(Point place, bool selecting) {
    if (!hasFocus())
        return;
    // Subtracting textPlace() leads from the box to the layout: at a text place of -20, a local x
    // of 30 is 50 in the layout. showMarks() adds it again.
    m_editor.moveTo(m_box.layout().placeAt(m_box.globalToLocal(place) - m_box.textPlace()), selecting);
    showMarks();
}

void TextInput::onText(std::string_view text) {
    m_editor.type(validUtf8(text));
    showText();
}

void TextInput::onKeystroke(const Keystroke& keystroke) {
    if (keystroke.down && hasFocus() && edit(keystroke))
        showText();
}

// Returns false for keys that have no meaning in a text field.
bool TextInput::edit(const Keystroke& keystroke) {
    const TextLayout& layout = m_box.layout();
    const std::size_t caret = m_editor.caret();
    const TextUnit unit = keystroke.ctrl ? TextUnit::WORD : TextUnit::LETTER;
    const auto moveTo = [&](std::size_t place) { m_editor.moveTo(place, keystroke.shift); };
    const auto lineAway = [&](int lines) {
        const Rectangle place = layout.caretAt(caret);
        // Aims at the middle of the other line. With the caret at y 20 and a height of 10, one
        // line up gives 15 and one line down 35.
        return layout.placeAt({place.x, place.y + place.height * (lines + 0.5)});
    };
    const auto lineEnd = [&](double x) { return layout.placeAt({x, layout.caretAt(caret).y}); };
    switch (keystroke.keyCode) {
    case Key::LEFT:
        moveTo(layout.placeBefore(caret, unit));
        break;
    case Key::RIGHT:
        moveTo(layout.placeAfter(caret, unit));
        break;
    case Key::UP:
        moveTo(lineAway(-1));
        break;
    case Key::DOWN:
        moveTo(lineAway(1));
        break;
    case Key::HOME:
        moveTo(keystroke.ctrl ? 0 : lineEnd(-1e6));
        break;
    case Key::END:
        moveTo(keystroke.ctrl ? text().size() : lineEnd(1e6));
        break;
    case Key::BACKSPACE:
        m_editor.eraseTo(layout.placeBefore(caret, unit));
        break;
    case Key::DELETE:
        m_editor.eraseTo(layout.placeAfter(caret, unit));
        break;
    case Key::ENTER:
        m_editor.type("\n");
        break;
    default:
        return keystroke.ctrl && useClipboard(keystroke.keyCode);
    }
    return true;
}

bool TextInput::useClipboard(Key key) {
    if (key == letterKey('A')) {
        selectAll();
        return true;
    }
    if (key == letterKey('V')) {
        m_editor.type(validUtf8(Window::clipboard()));
        return true;
    }
    if ((key != letterKey('C') && key != letterKey('X')) || m_editor.selected().empty())
        return false;
    // Must come before the cut, which types an empty text over the selection and so leaves nothing
    // to copy.
    Window::setClipboard(std::string(m_editor.selected()));
    if (key == letterKey('X'))
        m_editor.type("");
    return true;
}

void TextInput::showText() {
    const bool showsHint = text().empty() && !hasFocus();
    m_box.setText({showsHint ? m_hint : text(), {}}, showsHint ? m_hintColor : m_color);
    showMarks();
}

void TextInput::showMarks() {
    m_box.marks().reset();
    m_caret->setVisible(hasFocus());
    if (!hasFocus())
        return m_box.scrollTo({});
    // Scroll first, because textPlace() depends on it and the marks would otherwise be drawn where
    // the text was before.
    scrollToCaret();
    const Point origin = m_box.textPlace();
    const auto [begin, end] = m_editor.selection();
    for (const Rectangle& area : m_box.layout().areaOf(begin, end))
        m_box.marks().addRectangle({area.x + origin.x, area.y + origin.y, area.width, area.height}, m_color, 0.25);
    const Rectangle caret = m_box.layout().caretAt(m_editor.caret());
    m_caret->show({caret.x + origin.x, caret.y + origin.y, 0, caret.height}, m_color);
}

// Doesn't scroll a text that fits. Leaves only as much space after the text as the caret needs.
void TextInput::scrollToCaret() {
    const Rectangle room = m_box.room();
    const Rectangle text = m_box.layout().bounds();
    const Rectangle caret = m_box.layout().caretAt(m_editor.caret());
    const auto scrolled = [](double now, double caretBegin, double caretEnd, double shown, double all) {
        // The lower bound shows the caret's end, the upper one its beginning; max() keeps them in
        // order if the caret is larger than the room. With 100 shown of 251 and the caret at 180
        // to 181, a scroll of 0 becomes 81.
        const double wanted = std::clamp(now, caretEnd - shown, std::max(caretBegin, caretEnd - shown));
        return std::clamp(wanted, 0.0, std::max(0.0, all - shown));
    };
    const Point now = m_box.scrolled();
    m_box.scrollTo(
        {scrolled(now.x, caret.x - text.x, caret.x - text.x + 1, room.width, text.width + 1),
         m_editor.isMultiline() ? scrolled(now.y, caret.y, caret.y + caret.height, room.height, text.height) : 0});
}

} // namespace quintfell
