#pragma once

#include "graphics/display_node.h"

#include <memory>
#include <string_view>

namespace quintfell {

class Texture;

// A node that shows its content through a mask. Where the mask has a picture, the content becomes as opaque as that
// picture; elsewhere it is unchanged. Only the area from the node's origin to the masked size is shown. The content is
// shown without the mask if this area is at most 4 units wide or high, or if the GPU has no memory for the masked
// picture.
class DisplayNodeMasked : public DisplayNode {
public:
    enum class MaskScaling {
        NONE,
        HORIZONTAL, // stretches the mask to the width that was set
        VERTICAL,   // stretches the mask to the height that was set
    };

    // Reads "horizontal" or "vertical"; any other text gives NONE.
    static MaskScaling scalingFromString(std::string_view name);

    DisplayNodeMasked();
    ~DisplayNodeMasked() override;

    // Sets the mask. It still belongs to the caller, but leaves its old parent. Null shows the content unmasked.
    void setMask(DisplayNode* mask);

    void setEnabled(bool enabled) { m_enabled = enabled; }

    // Sets the masked size. If one of the two is 0 or less, the mask's own size counts.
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
    DisplayNode m_mask;                        // the parent of the mask that was given
    mutable std::shared_ptr<Texture> m_target; // the texture for the masked picture, made at the first drawing
};

} // namespace quintfell
