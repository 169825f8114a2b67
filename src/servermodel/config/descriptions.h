#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class Archive;
class IObservable;

// The pictures and texts of a kind of goods, such as fish, a medicine or a piece of a collection. They are read from a
// resource, whose id is called the style of the goods.
struct EarnableDesc {
    static const EarnableDesc EMPTY;

    static EarnableDesc read(const Archive& archive);

    int priority = 0; // lists of tools are sorted by this, the smallest first
    std::string icon40;
    std::string icon56;
    std::string icon80;
    std::string name;
    std::string description;
    std::string usageEffect; // the animation that shows the use of a raid tool, or a cat that is given a medicine
    std::string anchor;      // the name by which hints find the tool's button
};

// The picture and texts of a quest. The texts are resource ids.
struct QuestDesc {
    static QuestDesc read(const Archive& archive);

    std::string imagePath; // relative to the web base address, which is known only after the log-on
    std::string name;
    std::string description;
    std::string congratulation;
    std::string goalText;
    std::string goalIcon;
};

// Holds one description for each resource id, as long as the program runs. A description is empty until its resource
// has loaded, and is updated at each reload.
template <class Desc>
class DescriptionsLib {
public:
    struct Cache;

    static const Desc& getDesc(std::string_view resId);

    // Fires when the description has been read.
    static IObservable& updated(std::string_view resId);

    // Replaces the cache by another one, or by an empty one for null. Returns the old cache, which must be kept as long
    // as anything refers to its descriptions.
    static std::shared_ptr<Cache> debug_setCache(std::shared_ptr<Cache> cacheOrNull);

private:
    static std::shared_ptr<Cache>& cache();
};

using EarnablesLib = DescriptionsLib<EarnableDesc>;
using QuestsLib = DescriptionsLib<QuestDesc>;

} // namespace quintfell
