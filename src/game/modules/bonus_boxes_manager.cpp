#include "game/modules/bonus_boxes_manager.h"

#include "core/logger/logger.h"
#include "ui/window/ui_dispatcher.h"

#include <algorithm>

namespace quintfell {

void BonusBoxesManager::addBox(BonusBox& box) {
    m_boxes.push_back(share(box));
    if (box.window().empty())
        return box.claim();
    const auto onClose = [self = Ref<BonusBoxesManager>(this), shown = share(box)] {
        if (self)
            self->claimIfPresent(shown);
    };
    const int num = box.rewardOrNull() ? box.rewardOrNull()->num() : 0;
    UIDispatcher::instance()->openWindow(box.window(), onClose, Archive().with("^num", num));
}

void BonusBoxesManager::removeBox(BonusBox& box) {
    if (std::erase(m_boxes, share(box)) == 0)
        Logger::warning("[BonusBoxesManager][removeBox] unknown box");
}

// A window may outlast its box: when the home is attached again, the same item comes as another box.
void BonusBoxesManager::claimIfPresent(const std::shared_ptr<BonusBox>& box) const {
    if (std::ranges::find(m_boxes, box) != m_boxes.end())
        box->claim();
}

} // namespace quintfell
