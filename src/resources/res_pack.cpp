#include "resources/res_pack.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "resources/res_pack_data.h"
#include "resources/res_pack_manager.h"
#include "resources/res_pack_picture.h"

#include <algorithm>
#include <utility>

namespace quintfell {

std::unique_ptr<ResPack> ResPack::tryCreate(const Archive& record) {
    const std::string format = record.getIdentifier("format");
    if (format == "atlas" || format == "atf" || format == "webp")
        return std::make_unique<ResPackPicture>(record);
    if (format == "amf" || format == "swf")
        return std::make_unique<ResPackData>(record);
    if (format == "as")
        return std::make_unique<ResPackStatic>(record);
    Logger::error(concat("[ResPack][make][Unknown kind of pack '", record.getIdentifier("name"), "]"));
    return nullptr;
}

ResPack::ResPack(const Archive& record, std::string_view className)
    : m_className(className),
      m_name(record.getIdentifier("name")),
      m_revision(record.getIdentifier("maxRevision")),
      m_isToPreload(record.getBool("preload")),
      m_isAutoDisposed(record.getBool("autoDisposed")),
      m_unloadsWhenLoaded(record.getIdentifier("unload") == "force"),
      m_progress{0, std::max(0, record.getInteger("fileSize"))} {}

void ResPack::fetchResource(IndexedResHandler& handle) {
    m_waiting.push_back(&handle);
    if (m_state != STATE_FETCHING)
        fetch();
}

void ResPack::handleFatalError(std::string_view message) {
    Logger::error(logLine(message));
    finish(STATE_ERROR);
}

// All handles take their content before the first listener is called, since a listener may do anything.
void ResPack::finish(State state) {
    m_state = state;
    const std::vector<IndexedResHandler*> waiting = std::exchange(m_waiting, {});
    for (IndexedResHandler* handle : waiting)
        handle->onFetchComplete(*this);
    ResPackManager::onPackFinished(*this);
    for (IndexedResHandler* handle : waiting)
        handle->fireUpdateEvent();
    m_finished.call(state == STATE_LOADED);
}

std::string ResPack::logLine(std::string_view message) const {
    return concat("[", m_className, "][", m_name, "][", message, "]");
}

} // namespace quintfell
