#pragma once

#include "core/collection/entry.h"
#include "core/math/geometry.h"
#include "resources/loaded_config.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The pictures and texts of a skill.
struct SkillDesc {
    std::string icon56;
    std::string icon56Empty;
    Point text56Offset; // the place of the text on the small icon
    std::string icon116;
    std::string name;
    std::string nameUpperCase;
    std::string tooltipDesc;
};

// The descriptions of all skills, by skill index. The list is empty until its resource has loaded, and is updated at
// each reload.
class SkillList {
public:
    explicit SkillList(std::string_view resId) : m_config(resId) {}

    IObservable& updated() { return m_config.updated(); }

    const SkillDesc* getSkillIfExist(int index) const { return entry(m_config->skills, index); }

private:
    struct Config {
        static Config read(const Archive& archive);

        std::vector<SkillDesc> skills;
    };

    LoadedConfig<Config> m_config;
};

} // namespace quintfell
