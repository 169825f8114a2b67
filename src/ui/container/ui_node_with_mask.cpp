#include "ui/container/ui_node_with_mask.h"

#include "core/math/numbers.h"

namespace quintfell {

static constexpr struct {
    std::string_view key;
    Point shareBefore; // the part of the free space to the left of the picture and above it
} MASK_EDGES[]{{"top", {0, 0}}, {"bottom", {0, 1}}, {"left", {0, 0}}, {"right", {1, 0}}};

UINodeWithMask::UINodeWithMask(const Archive& archive) : UINodeBase(archive) {
    for (std::size_t i = 0; i < m_edges.size(); ++i) {
        const Archive description = archive.getDesc(MASK_EDGES[i].key);
        EdgeMask& edge = m_edges[i];
        edge.shift = description.getPoint("shift");
        edge.picture.serialize(description.getDesc("mask"));
        edge.picture.attachTo(m_maskNode);
        edge.updated = edge.picture.setOnResUpdateCallBack([this] { needArrange(); });
    }
    m_masked.setMaskScalingMode(DisplayNodeMasked::scalingFromString(archive.getString("maskScalingMode")));
    m_masked.setMask(&m_maskNode);
    m_masked.attachTo(node());
    content().node().attachTo(m_masked);
}

void UINodeWithMask::arrange() {
    UINodeBase::arrange();
    const Size size{format().width(), format().height()};
    m_masked.setRenderTextureSize(toInt32(size.width), toInt32(size.height));
    for (std::size_t i = 0; i < m_edges.size(); ++i) {
        EdgeMask& edge = m_edges[i];
        const Rectangle own = edge.picture.bounds();
        const Point share = MASK_EDGES[i].shareBefore;
        edge.picture.move((size.width - own.width) * share.x + edge.shift.x,
                          (size.height - own.height) * share.y + edge.shift.y);
    }
}

void UINodeWithMask::update(const UIData& data) {
    UINodeBase::update(data);
    if (const auto* setup = std::get_if<UIMaskSetup>(&data))
        setUpMask(*setup);
}

void UINodeWithMask::setUpMask(const UIMaskSetup& setup) {
    m_masked.setEnabled(setup.isEnabled());
    if (!setup.isEnabled())
        return;
    m_maskNode.move(toInt32(setup.offset.x), toInt32(setup.offset.y));
    if (!setup.resId)
        return m_customMask.reset();
    if (!m_customMask) {
        m_customMask = std::make_unique<Animation>();
        m_customMask->attachTo(m_maskNode);
    }
    m_customMask->switchResource(*setup.resId);
}

} // namespace quintfell
