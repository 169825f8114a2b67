#pragma once

#include "servermodel/cat_traits.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>

namespace quintfell {

// One of the player's cats during a raid. Its species never changes.
class VisitorCat final : public TypedItem {
public:
    VisitorCat(ItemPtr item, const Gamec& gamec);

    std::int32_t level() const { return item().num1(); }
    std::int32_t speciesIdx() const { return m_species.index(); }
    const std::string& speciesName() const { return m_species.name(); }

    // True while the cat can still act in this raid.
    bool isActive() const { return item().descBool("active"); }

    std::int32_t skillLevel(int index) const { return skillLevelOf(item(), index); }

    double theftChanceFactor() const { return item().num("theftChanceFactorPromille") / 1000.0; }
    double killChanceFactor() const { return item().num("killChanceFactorPromille") / 1000.0; }
    std::int32_t fishForAttackFactorPromille() const { return item().num("fishForAttackFactorPromille"); }

    void acknowledgeUpdate() override;
    std::string debug_report() const override;

private:
    CatSpecies m_species;
};

} // namespace quintfell
