#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/archive.h"
#include "display/debug_node_info.h"
#include "graphics/frame.h"

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;

// Follows one picture resource at a time, and tells its owner at every load and reload what there is to show. A
// resource that can't be had gives no frames, so that nobody waits for it for ever; a reload that fails changes
// nothing.
class FrameLoader {
public:
    explicit FrameLoader(std::function<void()> loaded);

    // Until the resource is there, the frames of the previous one stay. When it is there already, or can't be had, the
    // owner is called back at once, as the last thing.
    void load(std::string_view id);

    // It is known what the current resource holds, be it nothing.
    bool ready() const { return m_ready; }

    bool available() const { return !m_frames->empty(); }

    // Never null. All loaders of a resource share one list.
    const FrameList& frames() const { return m_frames; }

    // The first frame, or one without a texture.
    const Frame& frame() const;

    // The resource's own description.
    const Archive& desc() const { return m_desc; }

    const IResHandler* debug_resHandlerOrNull() const { return m_resource; }
    DebugNodeInfo debug_nodeInfo() const;

    bool isSameResource(std::string_view id) const { return m_resource && m_id == id; }

private:
    void onResourceUpdated();
    void deliver(FrameList frames, Archive desc);

    std::string m_id;
    const IResHandler* m_resource = nullptr; // lives as long as the program
    bool m_ready = false;
    FrameList m_frames;
    Archive m_desc;
    Callbacks<> m_loaded;
    Subscription m_listener;
};

} // namespace quintfell
