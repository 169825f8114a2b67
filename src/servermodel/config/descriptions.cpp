/*
 * Keeps one map of loaded descriptions for each Desc type and fills it on demand. getDesc and
 * updated both go through Cache::access, which makes the entry at the first request, so a caller
 * may subscribe before or after it reads. The read functions turn a resource's archive into the
 * plain structs.
 */
#include "servermodel/config/descriptions.h"

#include "resources/loaded_config.h"

#include <map>
#include <utility>

namespace quintfell {

template <class Desc>
struct DescriptionsLib<Desc>::Cache {
    // The lookup works on the string_view itself, and a std::string is made only for an id that is
    // new.
    LoadedConfig<Desc>& access(std::string_view resId) {
        const auto known = descriptions.find(resId);
        return known != descriptions.end() ? known->second
                                           : descriptions.try_emplace(std::string(resId), resId).first->second;
    }

    // A std::map leaves its elements in place when others are added, so references from getDesc
    // stay valid. std::less<> allows the search by string_view.
    std::map<std::string, LoadedConfig<Desc>, std::less<>> descriptions;
};

template <class Desc>
std::shared_ptr<typename DescriptionsLib<Desc>::Cache>& DescriptionsLib<Desc>::cache() {
    static auto cache = std::make_shared<Cache>();
    return cache;
}

template <class Desc>
const Desc& DescriptionsLib<Desc>::getDesc(std::string_view resId) {
    return *cache()->access(resId);
}

template <class Desc>
IObservable& DescriptionsLib<Desc>::updated(std::string_view resId) {
    return cache()->access(resId).updated();
}

template <class Desc>
std::shared_ptr<typename DescriptionsLib<Desc>::Cache>
DescriptionsLib<Desc>::debug_setCache(std::shared_ptr<Cache> cacheOrNull) {
    return std::exchange(cache(), cacheOrNull ? std::move(cacheOrNull) : std::make_shared<Cache>());
}

// The template bodies are visible only here, so each Desc type that other code uses needs its own
// line, or linking fails.
template class DescriptionsLib<EarnableDesc>;
template class DescriptionsLib<QuestDesc>;

const EarnableDesc EarnableDesc::EMPTY;

EarnableDesc EarnableDesc::read(const Archive& archive) {
    return {.priority = archive.getInteger("priority"),
            .icon40 = archive.getString("icon40"),
            .icon56 = archive.getString("icon56"),
            .icon80 = archive.getString("icon80"),
            .name = archive.getString("name"),
            .description = archive.getString("description"),
            .usageEffect = archive.getString("usageEffect"),
            .anchor = archive.getString("anchor")};
}

QuestDesc QuestDesc::read(const Archive& archive) {
    // This key differs from the member's name; the others are the same.
    return {.imagePath = archive.getString("movieWebUrl"),
            .name = archive.getString("name"),
            .description = archive.getString("description"),
            .congratulation = archive.getString("congratulation"),
            .goalText = archive.getString("goalText"),
            .goalIcon = archive.getString("goalIcon")};
}

} // namespace quintfell
