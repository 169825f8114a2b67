#pragma once

#include "graphics/display_node.h"

#include <memory>
#include <string_view>

namespace quintfell {

class Texture;

// A node whose content fades out by the shape of a mask. Where a picture of the mask lies, the content is as opaque as
// that picture; where none lies, it stays. Only what lies between the node's origin and the masked size is shown. Where
// the GPU has no room for that, the content is shown as it is.
class DisplayNodeMasked : public DisplayNode {
public:
    enum class MaskScaling {
        NONE,
        HORIZONTAL, // the mask is made as wide as the size that was set
        VERTICAL,   // as high
    };

    // "horizontal" or "vertical"; anything else is none.
    static MaskScaling scalingFromString(std::string_view name);

    DisplayNodeMasked();
    ~DisplayNodeMasked() override;

    // The mask stays with its owner, but lies in no other node. With none, the content is shown as it is.
    void setMask(DisplayNode* mask);

    void setEnabled(bool enabled) { m_enabled = enabled; }

    // The masked size; if either is 0 or less, it is that of the mask.
    void setRenderTextureSize(int width, int height) { m_customSize = {width * 1.0, height * 1.0}; }

    void setMaskScalingMode(MaskScaling mode) { m_scaling = mode; }

protected:
    void drawChildren(Painter& painter) const override;

private:
    Size maskedSize() const;
    Matrix maskFitting() const;
    bool hasCustomSize() const { return m_customSize.width > 0 && m_customSize.height > 0; }

    bool m_enabled = true;
    Size m_customSize;
    MaskScaling m_scaling = MaskScaling::NONE;
    DisplayNode m_mask;                        // around the mask that was given
    mutable std::shared_ptr<Texture> m_target; // made when it is first drawn
};

} // namespace quintfell
