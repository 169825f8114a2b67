#pragma once

#include "ui/control/ui_leaf_base.h"
#include "ui/embedding/ui_composite_element.h"
#include "ui/link/serialization_context_builder.h"

#include <memory>

namespace quintfell {

// "ui/placeholder": shows another layout, which is read with its own "context". Its controls don't get the
// notifications of the window, so the game can't find anchors among them.
class UIPlaceholder final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIPlaceholder(const Archive& archive);

    // Accepts the id of a layout. Rebuilds the layout even if the id is the same, because the context may have changed.
    void update(const UIData& data) override;

    void tick() override;
    void showDebug(bool show) override;
    void close() override;

private:
    Size measure() const override { return m_content ? roundedUp(m_content->bounds()) : Size{}; }
    void buildContent(std::string_view layoutId);
    void removeContent();

    SerializationContextBuilder m_contextBuilder;
    std::unique_ptr<UICompositeElement> m_content;
};

} // namespace quintfell
