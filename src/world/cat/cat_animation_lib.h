#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

struct CatAnimationDesc;
class IResHandler;

// Reads each description of a cat animation once, for all cats.
class CatAnimationLib {
public:
    // The resources that a caller has asked for in vain.
    using Missing = std::map<std::string, const IResHandler*, std::less<>>;

    CatAnimationLib() = delete;

    // What can't be had is logged and gives the one empty description; the next call tries again.
    static std::shared_ptr<const CatAnimationDesc> getDesc(std::string_view resId);

    // For those who ask in every frame: what is known to be missing is not logged again.
    static std::shared_ptr<const CatAnimationDesc> getDesc(std::string_view resId, Missing& missing);

    // Animations that play go on with the description that they have.
    static void debug_resetCache();
};

} // namespace quintfell
