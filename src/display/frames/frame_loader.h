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

// Loads the frames of one picture resource, and calls its owner back at each load and reload. If the resource can't be
// loaded, it calls back too and has no frames, so that nobody waits forever. A failed reload changes nothing.
class FrameLoader {
public:
    explicit FrameLoader(std::function<void()> loaded);

    // Loads another resource. The previous frames stay until that is done. If the resource is loaded already or can't
    // be loaded, calls the owner back as the last step of this function.
    void load(std::string_view id);

    // True once the current resource has loaded or failed.
    bool ready() const { return m_ready; }

    bool available() const { return !m_frames->empty(); }

    // Never null. All loaders of the same resource share one list.
    const FrameList& frames() const { return m_frames; }

    // Returns the first frame, or one without a texture if there are none.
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
