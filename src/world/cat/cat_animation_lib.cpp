#include "world/cat/cat_animation_lib.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "resources/res_pack_manager.h"
#include "world/cat/cat_animation_desc.h"

namespace quintfell {

static auto& catAnimationCache() {
    static std::map<std::string, std::shared_ptr<const CatAnimationDesc>, std::less<>> cache;
    return cache;
}

std::shared_ptr<const CatAnimationDesc> CatAnimationLib::getDesc(std::string_view resId) {
    Missing missing;
    return getDesc(resId, missing);
}

std::shared_ptr<const CatAnimationDesc> CatAnimationLib::getDesc(std::string_view resId, Missing& missing) {
    static const auto EMPTY = std::make_shared<const CatAnimationDesc>();
    auto& cache = catAnimationCache();
    if (const auto cached = cache.find(resId); cached != cache.end())
        return cached->second;

    const auto known = missing.find(resId);
    const IResHandler& handler = known == missing.end() ? ResPackManager::getHandler(resId) : *known->second;
    if (handler.valid() && handler.available())
        return cache[std::string(resId)] =
                   std::make_shared<const CatAnimationDesc>(CatAnimationDesc::create(handler.asArchive()));
    if (known == missing.end()) {
        missing.emplace(resId, &handler);
        Logger::warning(
            concat("[CatAnimationLib] ", handler.valid() ? "valid but unavailable" : "invalid", " resource: ", resId));
    }
    return EMPTY;
}

void CatAnimationLib::debug_resetCache() {
    catAnimationCache().clear();
}

} // namespace quintfell
