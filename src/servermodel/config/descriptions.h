#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class Archive;
class IObservable;

// How a kind of goods is shown: fish, a medicine, a piece of a collection. Its resource id is called its style.
struct EarnableDesc {
    static const EarnableDesc EMPTY;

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
template <class Desc>
class DescriptionsLib {
public:
    struct Cache;

    static const Desc& getDesc(std::string_view resId);

    // Tells that the description was read.
    static IObservable& updated(std::string_view resId);

    // Begins anew, or goes on with an earlier cache. The one before is answered, and must be kept for those who still
    // refer to its descriptions.
    static std::shared_ptr<Cache> debug_setCache(std::shared_ptr<Cache> cacheOrNull);

private:
    static std::shared_ptr<Cache>& cache();
};

using EarnablesLib = DescriptionsLib<EarnableDesc>;
using QuestsLib = DescriptionsLib<QuestDesc>;

} // namespace quintfell
