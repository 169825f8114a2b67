#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/archive.h"
#include "graphics/frame.h"

#include <functional>
#include <memory>
#include <string>

namespace quintfell {

// What a resource holds once it was read: an animation, a skeleton, a sound... Each class that reads a kind of binary
// resource derives its result from this.
class ResContent {
public:
    virtual ~ResContent() = default;
};

// A named resource. There is one handle for each name, for the whole run; it loads when somebody first asks for it, and
// may load again when a pack was unloaded or a developer changed a file.
class IResHandler {
public:
    using Listener = std::function<void()>;

    virtual ~IResHandler() = default;

    // Starts the loading when that is due. The listener is called after every load, also a failed one, and whenever the
    // description changed. When the resource is there already, or can't be had, it is called at once: as the last
    // thing, with the subscription in place.
    virtual void acquire(Subscription& held, Listener listener, bool skipFirstCall = false) = 0;

    // The content is there.
    virtual bool available() const = 0;

    // It has not failed: it is there, or may still come.
    virtual bool valid() const = 0;

    // The content by kind; nothing when it is of another kind or not there.
    virtual const Frame* frame() const = 0;
    virtual std::shared_ptr<const ResContent> content() const = 0;

    template <class T>
    std::shared_ptr<const T> res() const {
        return std::dynamic_pointer_cast<const T>(content());
    }

    virtual bool isText() const = 0;

    // The text; "<###>" when the resource failed, "<???>" when it is no text.
    virtual std::string asText() const = 0;

    // The description from the pack index, in any state.
    virtual const Value& desc() const = 0;

    // The description as an archive with the context of another one.
    virtual Archive asArchive(const Archive& context = {}) const = 0;

    // For logs and developers.
    virtual std::string debug_referenceName() const = 0;
    virtual std::string debug_buildStateReport() const = 0;
    virtual std::string debug_resLinkInfo() const = 0;
    virtual bool debug_isReferenced() const = 0;
    virtual bool debug_isPackAutoDisposed() const = 0;
};

} // namespace quintfell
