/*
 * Provides texts that call back when they change, either from a string set by the owner or from a
 * resource handler.
 */
#include "display/text/text_source.h"

#include "resources/res_pack_manager.h"

namespace quintfell {

void TextSourceString::update(std::string_view text) {
    // An unset text differs from an empty one, so a first update with an empty text still calls
    // back.
    if (m_text == text)
        return;
    m_text = text;
    doCallback();
}

TextSourceResource::TextSourceResource(std::string_view id, bool isHtml) : m_isHtml(isHtml) {
    safeUpdate(id);
}

void TextSourceResource::safeUpdate(std::string_view id) {
    IResHandler* handler = id.empty() ? nullptr : &ResPackManager::getHandler(id);
    if (handler == m_handler)
        return;
    m_handler = handler;
    // The old resource must no longer call back, even if the new id is empty.
    m_listener.end();
    if (handler)
        handler->acquire(m_listener, [this] { doCallback(); });
}

std::string TextSourceResource::text() const {
    return m_handler ? m_handler->asText() : "";
}

bool TextSourceResource::available() const {
    return m_handler && m_handler->available();
}

} // namespace quintfell
