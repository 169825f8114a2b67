#include "game/modules/bonus_boxes_manager.h"

#include "core/logger/logger.h"

#include <algorithm>

namespace quintfell {

// Returns the values that the window can show: the amount, the icon and the name of the content. If the content has no
// style, there is only an amount of 0.
static Archive contentOf(const BonusBox& box) {
    const std::optional<ItemUnit>& reward = box.rewardOrNull();
    if (!reward)
        return Archive().with("^num", 0);
    return Archive()
        .with("^num", reward->num())
        .with("^goods", Value::List{reward->desc().icon56, reward->desc().name});
}

void BonusBoxesManager::addBox(BonusBox& box) {
    m_boxes.push_back(share(box));
    if (box.window().empty())
        return box.claim();
    const auto onClose = [self = Ref<BonusBoxesManager>(this), shown = share(box)] {
        if (self)
            self->claim(shown);
    };
    m_windows.open(box.window(), onClose, contentOf(box));
}

void BonusBoxesManager::removeBox(BonusBox& box) {
    if (std::erase(m_boxes, share(box)) == 0)
        Logger::warning("[BonusBoxesManager][removeBox] unknown box");
}

// A window may outlive its box. If the home is detached meanwhile, only this window can still claim the present. When
// the home is attached again, the same item is added as a new box with a new window.
void BonusBoxesManager::claim(const std::shared_ptr<BonusBox>& box) const {
    const auto isShownAgain = [&](const auto& other) { return other != box && &other->item() == &box->item(); };
    if (std::ranges::none_of(m_boxes, isShownAgain))
        box->claim();
}

} // namespace quintfell
