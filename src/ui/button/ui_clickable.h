#pragma once

#include "ui/button/interactive_element.h"
#include "ui/control/ui_control_base.h"

namespace quintfell {

// Adds taps to a kind of control. Passes changes of the control on to its InteractiveElement.
template <class Control>
class UIClickable : public Control {
public:
    explicit UIClickable(const Archive& archive) : Control(archive), m_element(archive, [this] { onStateChanged(); }) {
        m_element.node().attachTo(this->node());
    }

    void arrange() final {
        arrangeImpl();
        m_element.updateSize({this->format().width(), this->format().height()});
    }

    void show() override {
        Control::show();
        m_element.show();
    }

    void hide() override {
        Control::hide();
        m_element.hide();
    }

    void enable() override {
        Control::enable();
        m_element.setEnabled(true);
    }

    void disable() override {
        Control::disable();
        m_element.setEnabled(false);
    }

    void update(const UIData& data) override {
        Control::update(data);
        m_element.update(data);
    }

    void close() override {
        m_element.close();
        Control::close();
    }

    InteractiveState state() const { return m_element.state(); }

protected:
    InteractiveElement& element() { return m_element; }

    // Measures the control and stores the size in its format.
    virtual void arrangeImpl() = 0;

    // Called when the state has changed, and once at the beginning.
    virtual void onStateChanged() {}

    Color debugColor() const override { return 0x0000FF; }

private:
    InteractiveElement m_element;
};

using UIClickableBase = UIClickable<UIControlBase>;

} // namespace quintfell
