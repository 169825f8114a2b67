#include "display/text/native_text_input_label.h"

#include "core/math/numbers.h"
#include "core/serialization/archive.h"
#include "core/timers/clock.h"
#include "platform/window/window.h"

#include <algorithm>

namespace quintfell {

// Puts the caret where the player presses, and selects up to where the pointer is drawn.
class NativeTextInputLabel::Touch final : public ITouchAdapter {
public:
    explicit Touch(NativeTextInputLabel& field) : m_field(field) {}

    void onPush(Point place) override { m_field.press(place); }

    void onMove(Point place, bool) override { m_field.moveCaretTo(place, true); }

private:
    NativeTextInputLabel& m_field;
};

// Blinks, and stays lit while it is being moved.
class NativeTextInputLabel::Caret final : public QuadBatch {
public:
    void show(const Rectangle& place, Color color) {
        reset();
        addRectangle({place.x, place.y, 1, place.height}, color);
        m_movedAt = Clock::now();
    }

protected:
    void draw(Painter& painter) const override {
        constexpr int HALF_PERIOD = 500;
        if ((Clock::now() - m_movedAt) / HALF_PERIOD % 2 == 0)
            QuadBatch::draw(painter);
    }

private:
    std::int64_t m_movedAt = 0;
};

static TextBox::Look inputLookFrom(const Archive& archive) {
    TextBox::Look look = TextBox::Look::from(archive, "NativeTextInputLabel");
    look.halfwayUp = !archive.getBool("multiline");
    return look;
}

NativeTextInputLabel::NativeTextInputLabel(const Archive& archive, std::function<void(const std::string&)> textEntered,
                                           std::function<void()> focusedIn)
    : cfg_multiline(archive.getBool("multiline")),
      cfg_askForFocus(archive.getBool("askForFocus")),
      cfg_color(toUInt32(archive.getNumber("color"))),
      cfg_hintColor(toUInt32(archive.getNumber("defaultTextColor"))),
      m_hint(archive.getString("defaultText")),
      m_editor(static_cast<std::size_t>(std::max(0, archive.getInteger("maxChars"))), cfg_multiline),
      m_box(inputLookFrom(archive)),
      m_caret(std::make_unique<Caret>()),
      m_touch(std::make_unique<Touch>(*this)) {
    move(archive.getNumber("x"), archive.getNumber("y"));
    m_box.attachTo(*this);
    m_caret->attachTo(m_box);
    m_touch.attachTo(*this);
    placeHitArea();
    showText();
    m_textEntered.add(std::move(textEntered)).keepForever();
    if (focusedIn)
        m_focusedIn.add(std::move(focusedIn)).keepForever();
}

NativeTextInputLabel::~NativeTextInputLabel() = default;

void NativeTextInputLabel::updateSize(double width, double height) {
    m_box.updateSize(width, height);
    placeHitArea();
    showMarks();
}

void NativeTextInputLabel::placeHitArea() {
    m_touch.clearHitArea();
    m_touch.addHitArea({0, 0, m_box.width(), m_box.height()});
}

void NativeTextInputLabel::setText(std::string_view text) {
    m_editor.setText(validUtf8(text));
    showText();
}

void NativeTextInputLabel::setDefaultText(std::string_view text) {
    m_hint = text;
    showText();
}

void NativeTextInputLabel::onAppeared() {
    if (cfg_askForFocus)
        takeFocus();
}

void NativeTextInputLabel::onFocusIn() {
    showText();
    m_focusedIn.call();
}

void NativeTextInputLabel::onFocusOut() {
    showText();
    m_textEntered.call(std::string(text()));
}

void NativeTextInputLabel::press(Point place) {
    const Ref<NativeTextInputLabel> self(this);
    takeFocus();
    if (self)
        moveCaretTo(place, false);
}

void NativeTextInputLabel::moveCaretTo(Point place, bool selecting) {
    if (!hasFocus())
        return;
    m_editor.moveTo(m_box.layout().placeAt(m_box.globalToLocal(place) - m_box.textPlace()), selecting);
    showMarks();
}

void NativeTextInputLabel::onText(std::string_view text) {
    m_editor.type(validUtf8(text));
    showText();
}

void NativeTextInputLabel::onKeystroke(const Keystroke& keystroke) {
    if (!keystroke.down || !hasFocus())
        return;
    if (keystroke.keyCode == Key::ENTER && !cfg_multiline)
        return m_textEntered.call(std::string(text()));
    if (edit(keystroke))
        showText();
}

// Answers false for keys that mean nothing here.
bool NativeTextInputLabel::edit(const Keystroke& keystroke) {
    const TextLayout& layout = m_box.layout();
    const std::size_t caret = m_editor.caret();
    const TextUnit unit = keystroke.ctrl ? TextUnit::WORD : TextUnit::LETTER;
    const auto moveTo = [&](std::size_t place) { m_editor.moveTo(place, keystroke.shift); };
    const auto lineAway = [&](int lines) {
        const Rectangle place = layout.caretAt(caret);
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

bool NativeTextInputLabel::useClipboard(Key key) {
    if (key == letterKey('A')) {
        m_editor.moveTo(0, false);
        m_editor.moveTo(text().size(), true);
        return true;
    }
    if (key == letterKey('V')) {
        m_editor.type(validUtf8(Window::clipboard()));
        return true;
    }
    if ((key != letterKey('C') && key != letterKey('X')) || m_editor.selected().empty())
        return false;
    Window::setClipboard(std::string(m_editor.selected()));
    if (key == letterKey('X'))
        m_editor.type("");
    return true;
}

void NativeTextInputLabel::showText() {
    const bool showsHint = text().empty() && !hasFocus();
    m_box.setText({showsHint ? m_hint : text(), {}}, showsHint ? cfg_hintColor : cfg_color);
    showMarks();
}

void NativeTextInputLabel::showMarks() {
    m_box.marks().reset();
    m_caret->setVisible(hasFocus());
    if (!hasFocus())
        return m_box.scrollTo({});
    scrollToCaret();
    const Point origin = m_box.textPlace();
    const auto [begin, end] = m_editor.selection();
    for (const Rectangle& area : m_box.layout().areaOf(begin, end))
        m_box.marks().addRectangle({area.x + origin.x, area.y + origin.y, area.width, area.height}, cfg_color, 0.25);
    const Rectangle caret = m_box.layout().caretAt(m_editor.caret());
    m_caret->show({caret.x + origin.x, caret.y + origin.y, 0, caret.height}, cfg_color);
}

// A text that fits stays where it is, and no more of the box is left empty than the caret needs.
void NativeTextInputLabel::scrollToCaret() {
    const Rectangle room = m_box.room();
    const Rectangle text = m_box.layout().bounds();
    const Rectangle caret = m_box.layout().caretAt(m_editor.caret());
    const auto scrolled = [](double now, double caretBegin, double caretEnd, double shown, double all) {
        const double wanted = std::clamp(now, caretEnd - shown, std::max(caretBegin, caretEnd - shown));
        return std::clamp(wanted, 0.0, std::max(0.0, all - shown));
    };
    const Point now = m_box.scrolled();
    m_box.scrollTo({scrolled(now.x, caret.x - text.x, caret.x - text.x + 1, room.width, text.width + 1),
                    cfg_multiline ? scrolled(now.y, caret.y, caret.y + caret.height, room.height, text.height) : 0});
}

} // namespace quintfell
