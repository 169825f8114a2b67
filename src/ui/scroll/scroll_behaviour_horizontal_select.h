#pragma once

#include "ui/scroll/eased_way.h"
#include "ui/scroll/scroll_behaviour_base.h"

namespace quintfell {

// "scrolldrag/selecth": for pages side by side. After a swipe that was long or fast enough, the content moves on to the
// next page, and otherwise back.
class ScrollBehaviourHorizontalSelect final : public ScrollBehaviourBase {
public:
    explicit ScrollBehaviourHorizontalSelect(const Archive& archive);

    Step coast() override;

private:
    void start(const Release& release) override;
    bool startPage(double way) override;

    double cfg_swipeThreshold; // as a part of the page's width
    EasedWay m_way;
};

} // namespace quintfell
