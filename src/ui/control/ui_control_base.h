#pragma once

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "ui/layout/layout_item.h"
#include "ui/link/ui_link.h"

#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class QuadBatch;

// A control that its window ticks in every frame.
class IUIAnimatedControl {
public:
    virtual ~IUIAnimatedControl() = default;
    virtual void tick() = 0;
};

// What all "ui/" types share: a node that holds what they show, and links, whose votes show, hide, enable and disable
// the control and whose data it is given. A control reads its description in its constructor and attaches its parts to
// node(); placing, showing and hiding that node is done here.
class UIControlBase : public LayoutItem {
public:
    template <class Control>
    static void registerType(TypeFactory& factory, std::string_view name) {
        factory.add(name, [](const Archive& archive) -> std::unique_ptr<Creatable> {
            auto control = std::make_unique<Control>(archive);
            control->begin();
            return control;
        });
    }

    explicit UIControlBase(const Archive& archive);
    ~UIControlBase() override;

    // The last step of making a control: it is shown or hidden, enabled or disabled, and asks its links.
    virtual void begin();

    DisplayNode& node() final { return m_node; }

    // Who overrides these calls them first.
    virtual void show();
    virtual void hide();
    virtual void enable() { m_enabled = true; }
    virtual void disable() { m_enabled = false; }

    bool enabled() const { return m_enabled; }
    bool visible() const override { return m_visible && visibleByParent(); }
    void setVisibleByParent(bool visible) override;

    // Takes one piece of data from a link; here a position. Every pass pushes everything again, so a control that is
    // given what it has does nothing.
    virtual void update(const UIData& data);

    // Asks the links and does what they say.
    void updateState();

    // From now on data changes the control no more.
    void disposeLinks() { m_links.clear(); }

    // The window has faded in; it begins to close or to hide; another window lies above it, or no longer does.
    virtual void handleWindowShown() {}
    virtual void handleWindowClosing() {}
    virtual void handleWindowCovered(bool /*covered*/) {}

    void forEachControl(const EachControl& visit) override { visit(*this); }
    void showDebug(bool show) override;
    void close() override { disposeLinks(); }

protected:
    // The outline of the control's box, and whatever else a kind of control wants developers to see.
    virtual void drawDebug(QuadBatch& canvas) const;
    virtual Color debugColor() const { return WHITE; }

    // Writes the values behind the "debugTag" of the description, by which one control of many can be followed in the
    // log. Without a tag it writes nothing.
    void debug_trace(const auto&... values) const {
        if (!m_debugTag.empty())
            Logger::trace(concat(m_debugTag, values...));
    }

private:
    void moveTo(const UIPosition& position);

    DisplayNode m_node;
    std::unique_ptr<QuadBatch> m_debugCanvas;
    bool m_drawsDebug;
    std::string m_debugTag;
    bool m_visible;
    bool m_enabled;
    bool m_showWins;
    bool m_enableWins;
    UILinks m_links;
};

} // namespace quintfell
