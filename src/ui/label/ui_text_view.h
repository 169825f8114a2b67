#pragma once

#include "display/text/native_text_view.h"
#include "graphics/display_node_touch.h"
#include "ui/control/ui_leaf_base.h"
#include "ui/label/followed_text.h"
#include "ui/scroll/scroll_drag_adapter.h"

namespace quintfell {

// "ui/textview": a long text in a box, which the player scrolls by dragging.
class UITextView final : public UILeafBase, private IScrollDragListener {
public:
    explicit UITextView(const Archive& archive);

    // Accepts a size and a text. With "byres" in the description, the text is the id of a text resource.
    void update(const UIData& data) override;

private:
    Size measure() const override { return {m_view.width(), m_view.height()}; }
    void placeHitArea();

    void onDragStart(Point displacement) override;
    void onDragMove(Point displacement) override;
    void onDragFinish(Point displacement) override { onDragMove(displacement); }

    bool cfg_swipeable;
    NativeTextView m_view;
    DisplayNodeTouch m_touch;
    double m_startScroll = 0;
    FollowedText m_resource{[this](std::string_view text) { m_view.setText(text); }};
};

} // namespace quintfell
