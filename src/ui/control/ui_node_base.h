#pragma once

#include "ui/control/ui_control_base.h"
#include "ui/layout/layout_node.h"

#include <string>

namespace quintfell {

// A control that contains other controls and has their size. It can publish its size under a "name", so that other
// controls can follow it.
class UINodeBase : public UIControlBase {
public:
    explicit UINodeBase(const Archive& archive, std::unique_ptr<ITouchAdapter> adapter = nullptr);

    void arrange() override;
    void arrangeUp() override;
    void show() override;
    void hide() override;
    void setVisibleByParent(bool visible) override;

    // Also accepts a size, and whether the content can be touched.
    void update(const UIData& data) override;

    void forEachControl(const EachControl& visit) override;
    void showDebug(bool show) override;
    void close() override;

protected:
    // The children. At first their node is attached to the control's node.
    LayoutNode& content() { return m_content; }
    const LayoutNode& content() const { return m_content; }

    virtual Size selfSize() const { return {m_content.format().width(), m_content.format().height()}; }
    Color debugColor() const override { return 0xFF0000; }

private:
    Size takeSize();

    std::string m_name;
    LayoutNode m_content;
};

// "ui/node": a group of controls that is shown, moved, turned and faded as one.
class UINode final : public UINodeBase {
public:
    explicit UINode(const Archive& archive);

    void update(const UIData& data) override;
};

} // namespace quintfell
