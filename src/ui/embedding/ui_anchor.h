#pragma once

#include "ui/control/ui_control_base.h"

#include <string>

namespace quintfell {

class NodeAnchors;
class NodeAnchorsGroup;

// "ui/anchor": a point of a window that the game can find by name, as the target of a hint or of a flight. It can only
// be found while it is visible and enabled and no other window covers its own. With "requireWindowReady" it can't be
// found while its window fades in or out either. Without a game it does nothing.
class UIAnchor final : public UIControlBase {
public:
    explicit UIAnchor(const Archive& archive);

    void show() override;
    void hide() override;
    void enable() override;
    void disable() override;
    void setVisibleByParent(bool visible) override;
    void move(double x, double y) override;

    // Accepts a text, which is appended to the name.
    void update(const UIData& data) override;

    void handleWindowShown() override;
    void handleWindowClosing() override;
    void handleWindowCovered(bool covered) override;
    void close() override;

private:
    Color debugColor() const override { return 0x8F0000; }

    void scheduleValidation();
    void validateState();
    void setPublished(bool published);

    std::string cfg_name;
    bool cfg_requireWindowReady;
    std::string m_suffix;
    bool m_windowReady = false;
    bool m_windowCovered = true;
    bool m_published = false;
    bool m_closed = false;
    Ref<NodeAnchors> m_registry;
    Ref<NodeAnchorsGroup> m_group; // the group that publishes the anchor, or empty if the anchor is published directly
};

} // namespace quintfell
