#include "game/modules/bonus_boxes_manager.h"

#include "core/logger/logger.h"

#include <algorithm>

namespace quintfell {

void BonusBoxesManager::addBox(BonusBox& box) {
    m_boxes.push_back(share(box));
    if (box.window().empty())
        return box.claim();
    const auto onClose = [self = Ref<BonusBoxesManager>(this), shown = share(box)] {
        if (self)
            self->claim(shown);
    };
    const int num = box.rewardOrNull() ? box.rewardOrNull()->num() : 0;
    m_windows.open(box.window(), onClose, Archive().with("^num", num));
}

void BonusBoxesManager::removeBox(BonusBox& box) {
    if (std::erase(m_boxes, share(box)) == 0)
        Logger::warning("[BonusBoxesManager][removeBox] unknown box");
}

// A window may outlast its box. While the home is detached nobody else claims the present; when it is attached again,
// the same item comes as another box, with a window of its own.
void BonusBoxesManager::claim(const std::shared_ptr<BonusBox>& box) const {
    const auto isShownAgain = [&](const auto& other) { return other != box && &other->item() == &box->item(); };
    if (std::ranges::none_of(m_boxes, isShownAgain))
        box->claim();
}

} // namespace quintfell
