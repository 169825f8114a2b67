#pragma once

#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

class Gamec;
class HomeCat;

// A building of the home. It is either locked, idle, busy with a process (a production or an upgrade), or has a product
// ready. Its timer is that of the process.
class AbstractConstruction : public TypedItem {
public:
    using TypedItem::TypedItem;

    // The kind of place in the field for this building.
    virtual std::string_view fieldPositionType() const = 0;
    std::string widgetStyle() const { return item().descResource("widgetStyle"); }

    bool isLocked() const { return item().descBool("disabled"); }
    std::int32_t playerLevelToUnlock() const { return item().descInt("playerLevelToUnlock"); }
    bool hasActiveProcess() const { return item().longNum("timeTo").has_value(); }
    bool isProductionReady() const { return item().descBool("active"); }
    bool hasUpgrades() const { return item().descBool("hasUpgrades"); }
    bool isUpgradeEnabled() const { return item().descBool("isUpgradeEnabled"); }
    bool isUpgrading() const { return item().descBool("isUpgrading"); }

    static constexpr bool canBoostProcess() { return true; }
    std::int32_t processBoostPriceCoins(const Gamec& gamec) const;

    // `gamec` must outlive the result.
    TimerBoost processBoost(const Gamec& gamec);

    void boostProcess() { sendGuarded(action(ActionChoice::SkipTimer)); }
    void collectProduct() { sendGuarded(action(ActionChoice::Collect)); }
    void upgrade() { send(action(ActionChoice::Upgrade)); }
};

// The building that makes raid tools.
class ToolFactory final : public AbstractConstruction {
public:
    using AbstractConstruction::AbstractConstruction;

    std::string_view fieldPositionType() const override { return "factory"; }

    // The index is the recipe's position in the shared configuration.
    void startProduction(int configIndex) { sendGuarded(action(ActionChoice::Activate).withArg1(configIndex)); }

    std::string debug_report() const override { return reportAs("ToolFactory"); }
};

// The building that hatches new cats for souls and merges two cats into one. Values called "next" are those after the
// next upgrade.
class Incubator final : public AbstractConstruction {
public:
    using AbstractConstruction::AbstractConstruction;

    std::string_view fieldPositionType() const override { return "incubator"; }

    std::int32_t level() const { return item().num("level"); }
    std::int32_t catLevel() const { return item().num("catLevel"); }
    std::int32_t nextCatLevel() const { return item().num("nextCatLevel"); }
    std::int32_t soulsForCat() const { return item().num("soulsForCat"); }
    std::int32_t nextSoulsForCat() const { return item().num("nextSoulsForCat"); }

    // In milliseconds. While the incubator is idle, processDuration() is the time that a new cat would take.
    std::uint64_t processDuration() const { return item().longNum("duration").value_or(0); }
    std::uint64_t nextProductionTime() const { return item().longNum("nextProductionTime").value_or(0); }

    void startProduction() { sendGuarded(action(ActionChoice::Activate)); }
    void startMerge(const HomeCat& first, const HomeCat& second);

    std::string debug_report() const override { return reportAs("Incubator"); }
};

// The soul storage and the number of souls in it. The item's type is the packed type of souls.
class Souls final : public AbstractConstruction {
public:
    using AbstractConstruction::AbstractConstruction;

    std::string_view fieldPositionType() const override { return "soulStorage"; }

    std::int32_t num() const { return item().num1(); }
    std::int32_t level() const { return item().num("level"); }
    std::int32_t max() const { return item().num("max"); }
    std::int32_t maxNext() const { return item().num("maxNext"); }

    std::string debug_report() const override;
};

} // namespace quintfell
