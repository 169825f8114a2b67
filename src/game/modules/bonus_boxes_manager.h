#pragma once

#include "servermodel/modules/bonus_box.h"

#include <memory>
#include <vector>

namespace quintfell {

// Shows each present that arrives in the window that it names, and claims it when that has closed.
class BonusBoxesManager final : public Referable {
public:
    void addBox(BonusBox& box);
    void removeBox(BonusBox& box);

private:
    void claimIfPresent(const std::shared_ptr<BonusBox>& box) const;

    std::vector<std::shared_ptr<BonusBox>> m_boxes;
};

} // namespace quintfell
