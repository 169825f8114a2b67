#pragma once

#include "graphics/texture.h"

#include <cstdint>
#include <string>

namespace quintfell {

// The owner of an atlas page, as the budget sees it.
class IFrameSource {
public:
    virtual ~IFrameSource() = default;
    virtual std::string name() const = 0;
    virtual std::int64_t sizePixels() const = 0;
    virtual bool isAutoDisposed() const = 0;

    // Unloads the page and unregisters the source.
    virtual void unloadPage() = 0;
};

// Keeps the atlas pages within the memory budget: before a page loads, pages that nothing shows are unloaded, the ones
// linked longest ago first.
class FrameLinkCounter {
public:
    // The frame time that new links are stamped with; set once a frame.
    static void setTime(std::int64_t frameTime);
    static std::int64_t time();

    static void registerSource(const Texture& page, IFrameSource& source);
    static void unregisterSource(IFrameSource& source);

    // Whether a page would fit after unloading all that may go. Nothing is unloaded.
    static bool canMakeSpaceFor(const IFrameSource& source);
    static bool makeSpaceFor(const IFrameSource& source);
};

} // namespace quintfell
