#pragma once

#include <string>
#include <string_view>

namespace quintfell {

class Archive;

// How a kind of goods is shown: fish, a medicine, a piece of a collection. Its resource id is called its style.
struct EarnableDesc {
    static EarnableDesc read(const Archive& archive);

    int priority = 0; // in lists of tools the smaller one comes first
    std::string icon40;
    std::string icon56;
    std::string icon80;
    std::string name;
    std::string description;
    std::string usageEffect; // the animation of a tool that is used in a raid
    std::string anchor;      // by which hints find the tool's button
};

// How a quest is shown. Its texts are resource ids.
struct QuestDesc {
    static QuestDesc read(const Archive& archive);

    std::string imagePath; // below the web base address, which is known only after the log-on
    std::string name;
    std::string description;
    std::string congratulation;
    std::string goalText;
    std::string goalIcon;
};

// There is one description for each id, for the whole run. It is empty until its resource is there, and follows
// reloads.
namespace EarnablesLib {
const EarnableDesc& getDesc(std::string_view resId);
}

namespace QuestsLib {
const QuestDesc& getDesc(std::string_view resId);
}

} // namespace quintfell
