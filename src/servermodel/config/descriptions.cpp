#include "servermodel/config/descriptions.h"

#include "resources/loaded_config.h"

#include <map>

namespace quintfell {

namespace {

template <class Desc>
const Desc& sharedDescription(std::string_view resId) {
    static std::map<std::string, LoadedConfig<Desc>, std::less<>> descriptions;
    auto place = descriptions.find(resId);
    if (place == descriptions.end())
        place = descriptions.try_emplace(std::string(resId), resId).first;
    return *place->second;
}

} // namespace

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
    return {.imagePath = archive.getString("movieWebUrl"),
            .name = archive.getString("name"),
            .description = archive.getString("description"),
            .congratulation = archive.getString("congratulation"),
            .goalText = archive.getString("goalText"),
            .goalIcon = archive.getString("goalIcon")};
}

const EarnableDesc& EarnablesLib::getDesc(std::string_view resId) {
    return sharedDescription<EarnableDesc>(resId);
}

const QuestDesc& QuestsLib::getDesc(std::string_view resId) {
    return sharedDescription<QuestDesc>(resId);
}

} // namespace quintfell
