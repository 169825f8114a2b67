#pragma once

#include "core/serialization/archive.h"
#include "display/frames/frame_group.h"
#include "display/progress/progress_render.h"
#include "graphics/picture.h"
#include "graphics/visual.h"

#include <memory>
#include <string_view>

namespace quintfell {

// Shows how far something has got, a fraction or a stretch from one fraction to another, above an optional background
// picture. A description says whether it does so as a bar, an arrow or a sector.
class Progress : public IVisual {
public:
    // From the first of "progressbar", "progressarrow" and "progresssector" that the description has, at its "x" and
    // "y".
    static std::unique_ptr<Progress> create(const Archive& archive);

    // At once; nothing moves there by itself. Fractions below 0 and above 1 count as 0 and 1.
    void setProgress(double begin, double end);

    DisplayNode& node() override { return m_node; }

    Rectangle bounds() const override;

    void applyColor(Color color) override { m_render->applyColor(color); }

private:
    struct Kind;
    static const Kind KINDS[];

    Progress(const Kind& kind, const Archive& description);

    void showBackground(const Archive& description);
    void showPieces();

    DisplayNode m_node;
    Picture m_background{Frame{}};
    std::unique_ptr<IProgressRender> m_render;
    FrameLoader m_backgroundLoader;
    FrameGroup m_pieces;
};

} // namespace quintfell
