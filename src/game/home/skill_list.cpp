#include "game/home/skill_list.h"

namespace quintfell {

SkillList::Config SkillList::Config::read(const Archive& archive) {
    Config config;
    for (const Archive& skill : archive.getDescs("list"))
        config.skills.push_back({.icon56 = skill.getString("icon56"),
                                 .icon56Empty = skill.getString("icon56Empty"),
                                 .text56Offset = skill.getPoint("text56Offset"),
                                 .icon116 = skill.getString("icon116"),
                                 .name = skill.getString("name"),
                                 .nameUpperCase = skill.getString("nameUpperCase"),
                                 .tooltipDesc = skill.getString("tooltipDesc")});
    return config;
}

} // namespace quintfell
