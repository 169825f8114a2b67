#pragma once

#include "ui/scroll/one_axis_inertia.h"
#include "ui/scroll/scroll_behaviour_base.h"

namespace quintfell {

// "scrolldrag/inertion": the content coasts after the release. Only the axes with a description, "horizontal" or
// "vertical", do so.
class ScrollBehaviorInertia final : public ScrollBehaviourBase {
public:
    explicit ScrollBehaviorInertia(const Archive& archive);

    Step coast() override;

private:
    void start(const Release& release) override;

    OneAxisInertia m_inertiaX;
    OneAxisInertia m_inertiaY;
};

} // namespace quintfell
