/*
 * Gives each key its own FrameLoader and lets them report to one method, which passes the call on
 * to the owner when no loader is still waiting.
 */
#include "display/frames/frame_group.h"

#include <algorithm>

namespace quintfell {

FrameGroup::FrameGroup(std::vector<std::string> keys, std::function<void()> loaded) : m_keys(std::move(keys)) {
    m_loaded.add(std::move(loaded)).keepForever();
    for (std::size_t i = 0; i < m_keys.size(); ++i)
        m_loaders.emplace_back([this] { onLoaded(); });
}

void FrameGroup::load(const Archive& description) {
    std::vector<std::string> ids;
    for (const std::string& key : m_keys)
        ids.push_back(description.getString(key));
    load(ids);
}

void FrameGroup::load(std::span<const std::string> ids) {
    // A loader may call back within load(). Those later in the loop could still be ready from the
    // previous load, so without this flag the owner could be called too early, with old and new
    // pictures mixed.
    m_starting = true;
    for (std::size_t i = 0; i < m_keys.size(); ++i)
        m_loaders[i].load(ids[i]);
    m_starting = false;
    onLoaded();
}

bool FrameGroup::ready() const {
    return !m_starting && std::ranges::all_of(m_loaders, &FrameLoader::ready);
}

DebugNodeInfo FrameGroup::debug_nodeInfo() const {
    DebugNodeInfo info;
    for (const FrameLoader& loader : m_loaders)
        info.safeAdd(loader.debug_resHandlerOrNull());
    return info;
}

void FrameGroup::onLoaded() {
    if (ready())
        m_loaded.call();
}

} // namespace quintfell
