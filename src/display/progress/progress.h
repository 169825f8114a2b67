#pragma once

#include "core/serialization/archive.h"
#include "core/serialization/type_factory.h"
#include "display/frames/frame_group.h"
#include "display/progress/progress_render.h"
#include "graphics/picture.h"
#include "graphics/visual.h"

#include <memory>
#include <string_view>

namespace quintfell {

// Shows how far something has got, a fraction or a stretch from one fraction to another, above an optional background
// picture. A description says whether it does so as a bar, an arrow or a sector.
class Progress : public IVisual, public ISerializable {
public:
    // From the first of "progressbar", "progressarrow" and "progresssector" that the description has, at its "x" and
    // "y".
    static std::unique_ptr<Progress> create(const Archive& archive);

    // Reads the description of its kind, such as that under "progressbar". May be called again: everything loads anew.
    void serialize(const Archive& description) override;

    // Shows other pictures; no id leaves one out. An arrow has only the one in the centre.
    void update(std::string_view background, std::string_view begin, std::string_view center, std::string_view end);
    void updateBg(std::string_view background) { m_backgroundLoader.load(background); }

    // At once; nothing moves there by itself. Fractions below 0 and above 1 count as 0 and 1.
    void setProgress(double begin, double end);

    DisplayNode& node() override { return m_node; }

    Rectangle bounds() const override;

    Color color() const { return m_render->color(); }
    void applyColor(Color color) override { m_render->applyColor(color); }

    // First the background's.
    DebugNodeInfo debug_nodeInfo() const;

private:
    struct Kind;
    static const Kind KINDS[];

    Progress(const Kind& kind, const Archive& description);

    void showBackground();
    void showPieces();

    DisplayNode m_node;
    Size m_size; // of the background
    Picture m_background{Frame{}};
    std::unique_ptr<IProgressRender> m_render;
    FrameLoader m_backgroundLoader;
    FrameGroup m_pieces;
};

} // namespace quintfell
