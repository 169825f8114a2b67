#pragma once

#include "ui/control/ui_leaf_base.h"
#include "ui/embedding/ui_composite_element.h"
#include "ui/link/serialization_context_builder.h"

#include <memory>

namespace quintfell {

// "ui/placeholder": another layout inside this one, read in a "context" of its own. The window's notices don't reach
// the controls in there.
class UIPlaceholder final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIPlaceholder(const Archive& archive);

    // Takes the id of a layout. Even the one that is shown is built anew, since its context may have changed.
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
