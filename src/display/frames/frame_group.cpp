#include "display/frames/frame_group.h"

#include <algorithm>

namespace quintfell {

FrameGroup::FrameGroup(std::vector<std::string> keys, std::function<void()> loaded) : m_keys(std::move(keys)) {
    m_loaded.add(std::move(loaded)).keepForever();
    for (std::size_t i = 0; i < m_keys.size(); ++i)
        m_loaders.emplace_back([this] { onLoaded(); });
}

void FrameGroup::load(const Archive& description) {
    m_starting = true;
    for (std::size_t i = 0; i < m_keys.size(); ++i)
        m_loaders[i].load(description.getString(m_keys[i]));
    m_starting = false;
    onLoaded();
}

bool FrameGroup::ready() const {
    return !m_starting && std::ranges::all_of(m_loaders, &FrameLoader::ready);
}

void FrameGroup::onLoaded() {
    if (ready())
        m_loaded.call();
}

} // namespace quintfell
