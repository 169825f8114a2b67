#pragma once

#include "display/animation/animation.h"
#include "graphics/display_node_masked.h"
#include "ui/control/ui_node_base.h"

#include <array>
#include <memory>

namespace quintfell {

// "ui/nodemask": a group of controls that is masked by a picture at each of its edges, and by another one that a link
// can name. It is drawn into a texture in every frame. If a straight edge is enough, "clip" is much faster.
class UINodeWithMask final : public UINodeBase {
public:
    explicit UINodeWithMask(const Archive& archive);

    void arrange() override;

    // Also accepts the settings of the mask.
    void update(const UIData& data) override;

private:
    struct EdgeMask {
        Animation picture;
        Point shift;
        Subscription updated;
    };

    void setUpMask(const UIMaskSetup& setup);

    DisplayNodeMasked m_masked;
    DisplayNode m_maskNode;
    std::unique_ptr<Animation> m_customMask; // may be null
    std::array<EdgeMask, 4> m_edges;
};

} // namespace quintfell
