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

// A control that the root of its tree ticks.
class IUIAnimatedControl {
public:
    virtual ~IUIAnimatedControl() = default;
    virtual void tick() = 0;
};

// The base of all "ui/" types. It has a node for the visible parts, and links. The votes of the links show, hide,
// enable and disable the control, and their data is passed to update(). A derived class reads its description in the
// constructor and attaches its parts to node(). This class places, shows and hides that node.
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

    // Called once after the constructor. Shows or hides the control, enables or disables it, and evaluates its links.
    virtual void begin();

    DisplayNode& node() final { return m_node; }

    // An override must call the inherited function, normally as its first step.
    virtual void show();
    virtual void hide();
    virtual void enable() { m_enabled = true; }
    virtual void disable() { m_enabled = false; }

    bool enabled() const { return m_enabled; }
    bool visible() const override { return m_visible && visibleByParent(); }
    void setVisibleByParent(bool visible) override;

    // Receives data from a link. This class accepts a position. Links push all their data again in every pass, so an
    // override should ignore unchanged data. Placeholders, composite animations and skeletons don't: they start afresh.
    virtual void update(const UIData& data);

    // Makes a pass of the links: evaluates them and applies their votes and data. While a parent is hidden this does
    // nothing; it is called again when the parent is shown.
    void updateState();

    // Removes the links, so that they don't change the control any more.
    void disposeLinks() { m_links.clear(); }

    // Called when the window has faded in, when it begins to close or to hide, and when another window covers or
    // uncovers it.
    virtual void handleWindowShown() {}
    virtual void handleWindowClosing() {}
    virtual void handleWindowCovered(bool /*covered*/) {}

    void forEachControl(const EachControl& visit) override { visit(*this); }
    void showDebug(bool show) override;
    void close() override { disposeLinks(); }

protected:
    // Draws the outline of the control's box for developers. Overrides may add more.
    virtual void drawDebug(QuadBatch& canvas) const;
    virtual Color debugColor() const { return WHITE; }

    // Logs the values together with the "debugTag" of the description, so that one control can be followed in the log.
    // Does nothing without a tag.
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
