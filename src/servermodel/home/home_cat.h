#pragma once

#include "protocol/cat_skills.h"
#include "protocol/home_numbers.h"
#include "servermodel/cat_traits.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>

namespace quintfell {

// One of the player's cats. Its species and grade never change. The timer is that of its recovery from an injury.
class HomeCat final : public TypedItem {
public:
    HomeCat(ItemPtr item, const Gamec& gamec);

    std::int32_t level() const { return item().num1(); }
    std::int32_t expNum() const { return item().num("expNum"); }
    HomeCatState catState() const { return HomeCatState{item().num2()}; }
    bool canMerge() const { return item().bit(); }
    std::string widgetStyle() const { return item().descResource("style"); }

    std::int32_t grade() const { return m_grade; }
    std::int32_t speciesIdx() const { return m_species.index(); }
    const std::string& speciesName() const { return m_species.name(); }

    std::int32_t skillLevel(int index) const { return skillLevelOf(item(), index); }
    bool isSkillable() const { return item().flag("isSkillable"); }
    bool isReadyToLearnFirstSkill() const { return item().flag("isReadyToLearnFirstSkill"); }
    std::int32_t skillUpgradePriceStars() const { return item().num("skillUpgradePriceStars"); }

    void learnSkill(int index) { sendGuarded(action(ActionChoice::LearnSkill).withArg1(index)); }
    void upgradeSkill(int index) { sendGuarded(action(ActionChoice::UpgradeSkill).withArg1(index)); }

    // The animation of the medicine that the player gave the cat last. Empty if that medicine has none of its own.
    const std::string& medicineAnimation() const { return m_medicineAnimation; }
    void setMedicineAnimation(const std::string& resId) { m_medicineAnimation = resId; }

    void acknowledgeUpdate() override;
    std::string debug_report() const override;

private:
    std::int32_t m_grade;
    CatSpecies m_species;
    std::string m_medicineAnimation;
};

} // namespace quintfell
