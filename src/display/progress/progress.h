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

// A progress indicator with an optional background picture. It shows a fraction as a bar or an arrow, or a range
// between two fractions as a sector, as its description says.
class Progress : public IVisual, public ISerializable {
public:
    // Makes the kind of indicator that the description names: "progressbar", "progressarrow" or "progresssector". Moves
    // it to the "x" and "y" of the description.
    static std::unique_ptr<Progress> create(const Archive& archive);

    // Reads the description of its kind, for example the one under "progressbar". Can be called again, but a bar keeps
    // its "type".
    void serialize(const Archive& description) override;

    // Changes the pictures. An empty id leaves its picture out, but a sector needs its centre picture. An arrow only
    // uses the centre picture.
    void update(std::string_view background, std::string_view begin, std::string_view center, std::string_view end);
    void updateBg(std::string_view background) { m_backgroundLoader.load(background); }

    // Shows the range at once. Bars and arrows ignore its beginning. Limits both fractions to the range from 0 to 1.
    void setProgress(double begin, double end);

    DisplayNode& node() override { return m_node; }

    Rectangle bounds() const override;

    Color color() const { return m_render->color(); }
    void applyColor(Color color) override { m_render->applyColor(color); }

    // Lists the resources in use, beginning with the background's.
    DebugNodeInfo debug_nodeInfo() const;

private:
    struct Kind;
    static const Kind KINDS[];

    Progress(const Kind& kind, const Archive& description);

    void showBackground();
    void showPieces();

    DisplayNode m_node;
    Size m_size; // the size of the background
    Picture m_background{Frame{}};
    std::unique_ptr<IProgressRender> m_render;
    FrameLoader m_backgroundLoader;
    FrameGroup m_pieces;
};

} // namespace quintfell
