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

// One look of a "ui/button": the parts of its description, one above the other, and an overlay on top while the button
// is hovered or pushed.
class ButtonState {
public:
    // Calls back when a part has loaded its pictures or has changed its size.
    ButtonState(const Archive& archive, std::function<void()> onResUpdated);

    // Replaces the content of the canvas by this look.
    void showIn(DisplayNode& canvas, InteractiveState state);

    // Doesn't include the overlays, because they aren't always visible.
    Rectangle bounds() const { return m_node.getBounds(); }

    // Passes the text to the icon, the pictures from the web and the label.
    void update(const std::string& text);

    void setIcon(const std::string& resId);
    void setProgress(double phase);

    // Changes the parts for which the description has keys.
    void customize(const Archive& changes);

    void tick();
    void drawDebug(QuadBatch& canvas) const;

private:
    template <class Part>
    Part* keep(std::unique_ptr<Part> part);

    // Adds a part on top of the others.
    template <class Part>
    Part* add(std::unique_ptr<Part> part);

    void addParts(const Archive& archive);
    std::vector<Animation*> addLayers(const Archive& archive, std::string_view key);
    IVisual* keepOverlay(const Archive& archive, std::string_view key, std::string_view barKey,
                         std::string_view tilesKey);

    std::function<void()> m_onResUpdated;
    DisplayNodeTouch m_node;
    std::vector<std::unique_ptr<IVisual>> m_parts;

    // These point to some of the parts. The single ones may be null.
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
