#pragma once

#include "ui/control/ui_control_base.h"
#include "ui/scroll/scroll_helper.h"

#include <memory>

namespace quintfell {

// "ui/scroll": the scroll bar of the list that is its "target".
class UIScroll final : public UIControlBase {
public:
    explicit UIScroll(const Archive& archive);

    void arrange() override;

private:
    Color debugColor() const override { return 0xFF00FF; }

    std::unique_ptr<IScrollHelperLink> m_target;
    ScrollBar m_bar;
    Subscription m_picturesObserver;
    Subscription m_indexObserver;
    Subscription m_phaseObserver;
};

} // namespace quintfell
