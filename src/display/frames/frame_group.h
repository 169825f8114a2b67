#pragma once

#include "display/frames/frame_loader.h"

#include <deque>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

// A group of pictures that are shown together, such as the pieces of a panel. A description names each picture under
// its own key. Calls its owner back when every picture has loaded or failed, and again after each reload.
class FrameGroup {
public:
    FrameGroup(std::vector<std::string> keys, std::function<void()> loaded);

    // Loads the pictures. One whose key is missing stays empty. If all pictures are loaded already, calls back as the
    // last step of this function.
    void load(const Archive& description);

    // Like above, with the ids in the order of the keys.
    void load(std::span<const std::string> ids);

    // True once every picture has loaded or failed.
    bool ready() const;

    // The index follows the order of the keys.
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
