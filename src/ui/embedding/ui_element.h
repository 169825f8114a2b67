#pragma once

#include "ui/control/ui_leaf_base.h"
#include "ui/window/visual_elements.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/element": shows a VisualElement, which a feature of the game draws by itself. The element counts as used while
// this control is shown, even if a parent is hidden.
class UIElement final : public UILeafBase {
public:
    explicit UIElement(const Archive& archive) : UILeafBase(archive, 0xFF00FF), cfg_id(archive.getString("element")) {}

    void show() override;
    void hide() override;
    void close() override;

private:
    Size measure() const override { return m_element ? sizeOf(m_element->getBounds()) : Size{}; }
    void releaseElement();

    std::string cfg_id;
    std::shared_ptr<VisualElement> m_element;
};

} // namespace quintfell
