#pragma once

#include "ui/scroll/eased_way.h"
#include "ui/scroll/scroll_behaviour_base.h"

namespace quintfell {

// "scrolldrag/selecth": pages side by side. A swipe that was long or fast enough eases on to the next whole page, any
// other back.
class ScrollBehaviourHorizontalSelect final : public ScrollBehaviourBase {
public:
    explicit ScrollBehaviourHorizontalSelect(const Archive& archive);

    Step coast() override;

private:
    void start(const Release& release) override;
    bool startPage(double way) override;

    double cfg_swipeThreshold; // of a page
    EasedWay m_way;
};

} // namespace quintfell
