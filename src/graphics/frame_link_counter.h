#pragma once

#include "graphics/texture.h"

#include <cstdint>
#include <string>

namespace quintfell {

// The owner of an atlas page, as FrameLinkCounter needs it.
class IFrameSource {
public:
    virtual ~IFrameSource() = default;
    virtual std::string name() const = 0;
    virtual std::int64_t sizePixels() const = 0;
    virtual bool isAutoDisposed() const = 0;

    // Unloads the page and unregisters the source.
    virtual void unloadPage() = 0;
};

// Keeps the atlas pages within the memory budget. If a new page doesn't fit, pages that nothing shows are unloaded
// until it does, beginning with the one whose last link was made longest ago. Only pages with isAutoDisposed() are
// unloaded.
class FrameLinkCounter {
public:
    // The frame time, by which links are dated. Set it once a frame.
    static void setTime(std::int64_t frameTime);
    static std::int64_t time();

    static void registerSource(const Texture& page, IFrameSource& source);
    static void unregisterSource(IFrameSource& source);

    // Returns whether the page would fit after unloading all unused pages. Doesn't unload anything.
    static bool canMakeSpaceFor(const IFrameSource& source);
    static bool makeSpaceFor(const IFrameSource& source);
};

} // namespace quintfell
