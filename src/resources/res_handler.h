#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/archive.h"
#include "graphics/frame.h"

#include <functional>
#include <memory>
#include <string>

namespace quintfell {

// The base of all content that is read from binary resources, such as animations, skeletons and sounds.
class ResContent {
public:
    virtual ~ResContent() = default;
};

// The handle of a named resource. There is one for each name, and it lives as long as the program. The resource loads
// when it is first needed. It may load again after its pack was unloaded or after a developer has changed a file.
class IResHandler {
public:
    using Listener = std::function<void()>;

    virtual ~IResHandler() = default;

    // Loads the resource if necessary. The listener is called after every load, also after a failed one. If there is
    // nothing to load, the listener is called as the last step of this function, after `held` was set. `skipFirstCall`
    // prevents that call, unless this is the first request for the resource and its pack has failed already.
    virtual void acquire(Subscription& held, Listener listener, bool skipFirstCall = false) = 0;

    // Loads the resource if necessary, and again after a failure. For callers that don't wait for the result.
    void request() {
        Subscription nobody;
        if (!available())
            acquire(nobody, [] {});
    }

    // True if the content has loaded.
    virtual bool available() const = 0;

    // True if the content has loaded or may still load. False after a failure.
    virtual bool valid() const = 0;

    // These return the content. The result is null or empty if the content is of another kind or hasn't loaded.
    virtual const Frame* frame() const = 0;
    virtual std::shared_ptr<const ResContent> content() const = 0;

    template <class T>
    std::shared_ptr<const T> res() const {
        return std::dynamic_pointer_cast<const T>(content());
    }

    virtual bool isText() const = 0;

    // Returns the text. If there is none, returns an empty text for an unknown name, "<###>" if the resource isn't
    // valid(), and otherwise "<???>", also while the resource is loading.
    virtual std::string asText() const = 0;

    // The resource's description, which is available in every state.
    virtual const Value& desc() const = 0;

    // Returns the description as an archive, with the context of the given one.
    virtual Archive asArchive(const Archive& context = {}) const = 0;

    // The name of the resource for the log.
    virtual std::string debug_referenceName() const = 0;
    virtual std::string debug_buildStateReport() const = 0;
    virtual std::string debug_resLinkInfo() const = 0;
    virtual bool debug_isReferenced() const = 0;
    virtual bool debug_isPackAutoDisposed() const = 0;
};

} // namespace quintfell
