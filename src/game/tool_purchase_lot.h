#pragma once

#include "servermodel/home/home_cat.h"
#include "servermodel/home/tools.h"

#include <memory>

namespace quintfell {

// What the player is offered to buy and use at once: a pack of raid tools, or a medicine for one cat. It keeps its
// items, also after the server has deleted them.
class ToolPurchaseLot {
public:
    explicit ToolPurchaseLot(RaidTool& pack) : m_pack(share(pack)) {}
    ToolPurchaseLot(HomeCatTool& medicine, HomeCat& patient) : m_medicine(share(medicine)), m_patient(share(patient)) {}

    const Tool& tool() const;
    void buyAndActivate() const;

    friend bool operator==(const ToolPurchaseLot&, const ToolPurchaseLot&) = default;

private:
    std::shared_ptr<RaidTool> m_pack;
    std::shared_ptr<HomeCatTool> m_medicine;
    std::shared_ptr<HomeCat> m_patient;
};

} // namespace quintfell
