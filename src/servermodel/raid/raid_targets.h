#pragma once

#include "protocol/raid_numbers.h"
#include "servermodel/cat_traits.h"
#include "servermodel/raid/action_tool.h"
#include "servermodel/raid/visitor_cat.h"

#include <cstdint>
#include <functional>
#include <string>

namespace quintfell {

// A target in a room of the raided home: a cat to attack or a box to steal.
class RaidTarget : public TypedItem {
public:
    using TypedItem::TypedItem;

    virtual std::int32_t roomIdx() const = 0;
    bool hasKey() const { return item().bit(); }
    std::string widgetStyle() const { return item().descResource("style"); }

    // Called for each attempt. The agent sets this to show the attempt while the server decides.
    std::function<void(const VisitorCat&, const ToolIds&)> onAttempt;

protected:
    void attempt(const ActionArgs& what, const VisitorCat& cat, const ToolIds& toolIds);
};

// A cat that defends the raided home. Its species never changes.
class HostCat final : public RaidTarget {
public:
    HostCat(ItemPtr item, const Gamec& gamec);

    std::int32_t level() const { return item().num1(); }
    HostCatState catState() const { return HostCatState{item().num2()}; }
    std::int32_t roomIdx() const override { return item().num("roomIdx"); }
    std::int32_t speciesIdx() const { return m_species.index(); }
    const std::string& speciesName() const { return m_species.name(); }

    double killChanceFactor() const { return item().num("killChanceFactorPromille") / 1000.0; }

    // Returns the price of the attack in fish, which is at least 1.
    std::int32_t fishForAttack(const VisitorCat& killer) const;

    void attackBy(const VisitorCat& killer, const ToolIds& toolIds);

    void acknowledgeUpdate() override;
    std::string debug_report() const override;

private:
    CatSpecies m_species;
};

// A box of fish. It may be stolen already, ready to be stolen, or out of reach.
class FishBox final : public RaidTarget {
public:
    using RaidTarget::RaidTarget;

    std::int32_t roomIdx() const override { return item().num1(); }
    bool canSteal() const { return item().descBool("active"); }
    bool isStolen() const { return item().descBool("disabled"); }
    double theftChanceFactor() const { return item().num("theftChanceFactorPromille") / 1000.0; }

    void stealBy(const VisitorCat& thief, const ToolIds& toolIds) {
        attempt(action(ActionChoice::Steal), thief, toolIds);
    }

    std::string debug_report() const override { return reportAs("FishBox"); }
};

} // namespace quintfell
