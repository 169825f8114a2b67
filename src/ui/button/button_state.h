#pragma once

#include "core/serialization/archive.h"
#include "graphics/display_node_touch.h"
#include "graphics/visual.h"
#include "ui/button/interactive_state.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class Animation;
class ExternalImage;
class Label;
class Progress;
class QuadBatch;

// One look of a "ui/button": a stack of the parts that its description names, and above it an overlay while the button
// is hovered or pushed.
class ButtonState {
public:
    // The owner is called when a part has got its pictures or another size.
    ButtonState(const Archive& archive, std::function<void()> onResUpdated);

    // In place of what the canvas holds.
    void showIn(DisplayNode& canvas, InteractiveState state);

    // Without the overlays, which come and go.
    Rectangle bounds() const { return m_node.getBounds(); }

    // The icon, the pictures from the web and the label all take the text.
    void update(const std::string& text);

    void setIcon(const std::string& resId);
    void setProgress(double phase);

    // Changes the parts that the description names.
    void customize(const Archive& changes);

    void tick();
    void drawDebug(QuadBatch& canvas) const;

private:
    template <class Part>
    Part* keep(std::unique_ptr<Part> part);

    // On top of the stack.
    template <class Part>
    Part* add(std::unique_ptr<Part> part);

    void addParts(const Archive& archive);
    std::vector<Animation*> addLayers(const Archive& archive, std::string_view key);
    IVisual* keepOverlay(const Archive& archive, std::string_view key, std::string_view barKey,
                         std::string_view tilesKey);

    std::function<void()> m_onResUpdated;
    DisplayNodeTouch m_node;
    std::vector<std::unique_ptr<IVisual>> m_parts;

    // Of those; each may be missing.
    std::vector<Animation*> m_backgrounds;
    std::vector<Animation*> m_foregrounds;
    Progress* m_progress = nullptr;
    Animation* m_icon = nullptr;
    ExternalImage* m_avatar = nullptr;
    ExternalImage* m_externalImage = nullptr;
    Label* m_label = nullptr;
    IVisual* m_hover = nullptr;
    IVisual* m_pushed = nullptr;

    std::vector<Subscription> m_partObservers;
};

} // namespace quintfell
