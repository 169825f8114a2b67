/*
 * Keeps one listener on the current resource and has the target read it at each call.
 */
#include "resources/config_loader.h"

#include "resources/res_pack_manager.h"

namespace quintfell {

ConfigLoader::ConfigLoader(std::string_view resourceId, ISerializable& target, bool required, Archive context)
    : m_target(target), m_isRequired(required), m_context(std::move(context)) {
    update(resourceId);
}

void ConfigLoader::update(std::string_view resourceId) {
    IResHandler& resource =
        m_isRequired ? ResPackManager::getHandler(resourceId) : ResPackManager::getHandlerOrEmpty(resourceId);
    if (&resource == m_resource)
        return;
    // Must come before acquire(), which may call read() at once if the resource has loaded, and
    // read() uses m_resource.
    m_resource = &resource;
    resource.acquire(m_listener, [this] { read(); });
}

void ConfigLoader::read() {
    m_target.serialize(m_resource->asArchive(m_context));
    m_updated.dispatch();
}

} // namespace quintfell
