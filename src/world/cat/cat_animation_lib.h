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
    // The missing resources that a caller has asked for.
    using Missing = std::map<std::string, const IResHandler*, std::less<>>;

    CatAnimationLib() = delete;

    // Returns the description of an animation. For a missing resource, logs a warning and returns an empty description;
    // the next call tries again.
    static std::shared_ptr<const CatAnimationDesc> getDesc(std::string_view resId);

    // The same for callers that ask in every frame: resources that are already in `missing` aren't logged again.
    static std::shared_ptr<const CatAnimationDesc> getDesc(std::string_view resId, Missing& missing);

    // Forgets all descriptions. A CatAnimation keeps its own until its next update().
    static void debug_resetCache();
};

} // namespace quintfell
