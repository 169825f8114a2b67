/*
 * Subscribes to a resource and hands its text to the owner; following the same resource again does
 * nothing.
 */
#include "ui/label/followed_text.h"

#include "resources/res_pack_manager.h"

namespace quintfell {

void FollowedText::follow(std::string_view id) {
    IResHandler& resource = ResPackManager::getHandlerOrEmpty(id);
    if (std::exchange(m_resource, &resource) != &resource)
        resource.acquire(m_listener, [this] { m_show(m_resource->available() ? m_resource->asText() : ""); });
}

} // namespace quintfell
