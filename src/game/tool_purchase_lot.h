#pragma once

#include "servermodel/home/home_cat.h"
#include "servermodel/home/tools.h"

#include <memory>
#include <variant>

namespace quintfell {

// An offer to buy something and use it at once: a pack of raid tools, or a medicine for a cat. It keeps its items
// alive, even after the server has deleted them.
class ToolPurchaseLot {
public:
    explicit ToolPurchaseLot(RaidTool& pack) : m_offer(share(pack)) {}
    ToolPurchaseLot(HomeCatTool& medicine, HomeCat& patient) : m_offer(Therapy{share(medicine), share(patient)}) {}

    const Tool& tool() const;
    void buyAndActivate() const;

    friend bool operator==(const ToolPurchaseLot&, const ToolPurchaseLot&) = default;

private:
    using Pack = std::shared_ptr<RaidTool>;

    struct Therapy {
        bool operator==(const Therapy&) const = default;

        std::shared_ptr<HomeCatTool> medicine;
        std::shared_ptr<HomeCat> patient;
    };

    std::variant<Pack, Therapy> m_offer;
};

} // namespace quintfell
