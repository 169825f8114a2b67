#pragma once

#include "display/frames/frame_loader.h"

#include <deque>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

// The pictures that make up one thing: the pieces of a panel, the caps of a bar. A description names them, each under
// its own key. The owner is told when it is known of all of them what there is to show, and again after every reload.
class FrameGroup {
public:
    FrameGroup(std::vector<std::string> keys, std::function<void()> loaded);

    // A missing key leaves its picture out. Calls back as its last thing when nothing needs to be waited for.
    void load(const Archive& description);

    // The same with the ids themselves, in the order of the keys.
    void load(std::span<const std::string> ids);

    // Nothing is awaited any more.
    bool ready() const;

    // In the order of the keys.
    const FrameLoader& operator[](std::size_t index) const { return m_loaders[index]; }

    DebugNodeInfo debug_nodeInfo() const;

private:
    void onLoaded();

    std::vector<std::string> m_keys;
    bool m_starting = false;
    Callbacks<> m_loaded;
    std::deque<FrameLoader> m_loaders;
};

} // namespace quintfell
