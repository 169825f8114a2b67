#pragma once

#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>

namespace quintfell {

class Gamec;

// One of the player's cats on a raid. Its species is for life.
class VisitorCat final : public TypedItem {
public:
    VisitorCat(ItemPtr item, const Gamec& gamec);

    std::int32_t level() const { return item().num1(); }
    const std::string& speciesName() const { return m_speciesName; }

    // It may still act in this raid.
    bool isActive() const { return item().descBool("active"); }

    // 0 for a skill that it hasn't learnt, or that doesn't exist.
    std::int32_t skillLevel(int index) const;

    double theftChanceFactor() const { return item().num("theftChanceFactorPromille") / 1000.0; }
    double killChanceFactor() const { return item().num("killChanceFactorPromille") / 1000.0; }
    std::int32_t fishForAttackFactorPromille() const { return item().num("fishForAttackFactorPromille"); }

    void acknowledgeUpdate() override;
    std::string debug_report() const override;

private:
    std::int32_t m_speciesIdx;
    std::string m_speciesName;
};

} // namespace quintfell
