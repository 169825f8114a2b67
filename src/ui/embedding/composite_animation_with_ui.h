#pragma once

#include "core/serialization/archive.h"
#include "display/animation/composite_animation.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace quintfell {

class UICompositeElement;

// A composite animation with controls in its slots. A description names the "composite", and under "customization" the
// layout or the picture for each slot. Until the description has loaded nothing is shown, but the owner's settings are
// kept. The owner must call close() before it releases the animation.
class CompositeAnimationWithUI final : public IAnimatedElementRestartable {
public:
    // Uses a description resource and follows its reloads. The layouts get the context.
    explicit CompositeAnimationWithUI(std::string_view descriptionId, const Archive& context = {});
    explicit CompositeAnimationWithUI(const Archive& description) { read(description); }

    DisplayNode& node() override { return m_root; }
    Rectangle bounds() const override { return m_composite ? m_composite->bounds() : Rectangle(); }

    void applyColor(Color color) override;
    void setColorByTag(Color color, std::string_view tag);

    void tick() override;
    bool complete() const override { return !m_composite || m_composite->complete(); }
    int getFramesLenght() const override { return m_composite ? m_composite->getFramesLenght() : 1; }

    using IAnimatedElementRestartable::restart;
    void restart(Subscription& held, std::function<void()> completed) override;

    // Closes the layouts in the slots.
    void close();

private:
    void read(const Archive& description);
    void dressParts();
    void fillSlots(const Archive& entry);
    void followParts();
    void closeElements();

    DisplayNode m_root;
    Color m_color = WHITE;
    std::vector<std::pair<std::string, Color>> m_tagColors; // applied in this order
    std::vector<Archive> m_customization;
    std::unique_ptr<CompositeAnimation> m_composite;
    std::vector<Ref<UICompositeElement>> m_elements; // owned by the slots
    Subscription m_partsBuilt;
    Subscription m_compositeUpdated;
    Subscription m_listener;
};

} // namespace quintfell
