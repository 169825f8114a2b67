#pragma once

#include "display/animation/animation.h"
#include "graphics/display_node_masked.h"
#include "ui/control/ui_node_base.h"

#include <array>
#include <memory>

namespace quintfell {

// "ui/nodemask": a group of controls that fades out under a picture at each of its edges, and under one more that a
// link may name. It is drawn into a texture in every frame: where a straight cut will do, "clip" is much cheaper.
class UINodeWithMask final : public UINodeBase {
public:
    explicit UINodeWithMask(const Archive& archive);

    void arrange() override;

    // Also takes the set-up of the mask.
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
    std::unique_ptr<Animation> m_customMask; // may be none
    std::array<EdgeMask, 4> m_edges;
};

} // namespace quintfell
