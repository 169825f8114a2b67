#pragma once

#include "game/game_services.h"
#include "servermodel/modules/bonus_box.h"

#include <memory>
#include <vector>

namespace quintfell {

// Shows each new present in the window that it names, if any, and then claims it.
class BonusBoxesManager final : public Referable {
public:
    // `windows` must outlive the manager.
    explicit BonusBoxesManager(IGameWindows& windows) : m_windows(windows) {}

    void addBox(BonusBox& box);
    void removeBox(BonusBox& box);

private:
    void claim(const std::shared_ptr<BonusBox>& box) const;

    IGameWindows& m_windows;
    std::vector<std::shared_ptr<BonusBox>> m_boxes;
};

} // namespace quintfell
