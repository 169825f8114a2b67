#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace quintfell {

// A cat's four skills. Actions refer to a skill by its index, items by its key.
inline constexpr std::int32_t SKILL_NUM = 4;
inline constexpr std::array<std::string_view, SKILL_NUM> SKILL_KEYS{"skillTheft", "skillAttack", "skillDefense",
                                                                    "skillIntelligence"};

using SkillLevels = std::array<std::int32_t, SKILL_NUM>;

} // namespace quintfell
