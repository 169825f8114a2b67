#include "game/modules/bonus_boxes_manager.h"

#include "core/logger/logger.h"

#include <algorithm>

namespace quintfell {

// What the window may show: how much is in the box, and the icon and the name of it. An empty box has none of these.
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

// A window may outlast its box. While the home is detached nobody else claims the present; when it is attached again,
// the same item comes as another box, with a window of its own.
void BonusBoxesManager::claim(const std::shared_ptr<BonusBox>& box) const {
    const auto isShownAgain = [&](const auto& other) { return other != box && &other->item() == &box->item(); };
    if (std::ranges::none_of(m_boxes, isShownAgain))
        box->claim();
}

} // namespace quintfell
