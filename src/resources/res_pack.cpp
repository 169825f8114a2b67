#include "resources/res_pack.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "graphics/caps.h"
#include "resources/res_pack_data.h"
#include "resources/res_pack_manager.h"
#include "resources/res_pack_picture.h"

#include <algorithm>

namespace quintfell {

static constexpr std::int64_t REST_AFTER_FAILURE = 5000; // in milliseconds

static bool unloadsFile(std::string_view mode) {
    return mode == "force" || (mode == "allow" && Caps::forceUnloadingPackFiles);
}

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
    : m_record(record.data()),
      m_className(className),
      m_name(record.getIdentifier("name")),
      m_revision(record.getIdentifier("maxRevision")),
      m_isToPreload(record.getBool("preload")),
      m_isAutoDisposed(record.getBool("autoDisposed")),
      m_unloadsWhenLoaded(unloadsFile(record.getIdentifier("unload"))),
      m_progress{0, std::max(0, record.getInteger("fileSize"))} {}

bool ResPack::hasTag(std::string_view tag) const {
    const Value::List& tags = m_record["tags"].list();
    return std::ranges::find(tags, tag, &Value::text) != tags.end();
}

bool ResPack::isRetryDue() const {
    return m_state == STATE_ERROR && m_retryTime && Clock::now() >= *m_retryTime;
}

void ResPack::fetchResource(IndexedResHandler& handle) {
    addFetchCompleteListener(handle);
    if (m_state == STATE_FETCHING)
        return;
    Logger::trace(logLine("Fetch by " + handle.debug_referenceName()));
    fetch();
}

void ResPack::addFetchCompleteListener(IndexedResHandler& handle) {
    if (std::ranges::find(m_waiting, &handle) == m_waiting.end())
        m_waiting.push_back(&handle);
}

void ResPack::preload() {
    Logger::trace(logLine("Preload"));
    fetch();
}

void ResPack::freeAllData() {
    if (m_state != STATE_FETCHING)
        unloadSourceData();
}

void ResPack::handleFatalError(std::string_view message) {
    Logger::error(logLine(message));
    finish(STATE_ERROR);
}

void ResPack::handlePassingError(std::string_view message) {
    Logger::error(logLine(message));
    finish(STATE_ERROR, Clock::now() + REST_AFTER_FAILURE);
}

// Lets all handles take their content before the first listener is called, because a listener may do anything.
void ResPack::finish(State state, std::optional<std::int64_t> retryTime) {
    m_state = state;
    m_retryTime = retryTime;
    const std::vector<IndexedResHandler*> waiting = m_waiting;
    if (state == STATE_LOADED) {
        Logger::trace(logLine("Fetched ok"));
        m_waiting.clear();
    }
    for (IndexedResHandler* handle : waiting) {
        Logger::trace(logLine("res: " + handle->debug_referenceName()));
        handle->onFetchComplete(*this);
    }
    ResPackManager::onPackFinished(*this);
    for (IndexedResHandler* handle : waiting)
        handle->fireUpdateEvent();
    m_finished.call(state == STATE_LOADED);
}

std::string ResPack::logLine(std::string_view message) const {
    return concat("[", m_className, "][", m_name, "][", message, "]");
}

} // namespace quintfell
