#pragma once

#include "resources/indexed_res_handler.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A pack of resources, from which handles read their content. It is a file below the client root, or is compiled into
// the program. A pack loads when a handle needs it, or before the game begins.
class ResPack {
public:
    enum State { STATE_INITIAL = 0, STATE_ERROR = 1, STATE_LOADED = 2, STATE_FETCHING = 3 };

    struct Progress {
        std::int64_t loaded = 0;
        std::int64_t total = 0;
    };

    // Makes the pack of an index record. Logs an unknown kind and returns null.
    static std::unique_ptr<ResPack> tryCreate(const Archive& record);

    ResPack(const ResPack&) = delete;
    ResPack& operator=(const ResPack&) = delete;
    virtual ~ResPack() = default;

    const std::string& name() const { return m_name; }
    const Value& record() const { return m_record; }
    State state() const { return m_state; }
    bool isToPreload() const { return m_isToPreload; }
    bool hasTag(std::string_view tag) const;

    // True if the atlas budget may unload the pack.
    bool isAutoDisposed() const { return m_isAutoDisposed; }

    // True if the pack drops its data as soon as its handles have their content.
    bool unloadsWhenLoaded() const { return m_unloadsWhenLoaded; }

    // The progress in bytes. The total is the size in the index until the real one is known.
    const Progress& progress() const { return m_progress; }

    const std::string& revision() const { return m_revision; }
    void setRevision(std::string revision) { m_revision = std::move(revision); }

    // True if the pack has failed for a temporary reason, such as a download or a lack of memory, and enough time has
    // passed to try again.
    bool isRetryDue() const;

    // Loads the pack unless it is loading already. The handle is told the result, perhaps within this call.
    void fetchResource(IndexedResHandler& handle);

    // Tells the handle the result of each later fetch, until one succeeds. Doesn't start a fetch.
    void addFetchCompleteListener(IndexedResHandler& handle);

    // Loads the pack without a handle.
    void preload();

    // The callback is called as the last step of every fetch.
    [[nodiscard]] Subscription onFinished(std::function<void(bool loaded)> callback) {
        return m_finished.add(std::move(callback));
    }

    // Returns a resource of a loaded pack, or a null value if it doesn't exist.
    virtual RawRes getResByName(const std::string& name, const std::string& locale) const = 0;

    // Drops the pack's own data.
    virtual void unloadSourceData() { m_state = STATE_INITIAL; }

    // Also drops the pixels of a page that frames still use. A running fetch continues. Call
    // ResPackManager::disposePack() instead, which empties the handles too.
    virtual void freeAllData();

protected:
    ResPack(const Archive& record, std::string_view className);

    virtual void fetch() = 0;
    void setState(State state) { m_state = state; }
    void setProgress(Progress progress) { m_progress = progress; }

    // Derived classes call one of these at the end of a fetch: after success, after a final failure, and after a
    // temporary failure.
    void fetchComplete() { finish(STATE_LOADED); }
    void handleFatalError(std::string_view message);
    void handlePassingError(std::string_view message);

    std::string logLine(std::string_view message) const;
    const std::string& className() const { return m_className; }

private:
    void finish(State state, std::optional<std::int64_t> retryTime = {});

    Value m_record;          // the pack's record in the index
    std::string m_className; // only for the log
    std::string m_name;
    std::string m_revision;
    bool m_isToPreload;
    bool m_isAutoDisposed;
    bool m_unloadsWhenLoaded;
    Progress m_progress;
    State m_state = STATE_INITIAL;
    std::optional<std::int64_t> m_retryTime;
    std::vector<IndexedResHandler*> m_waiting;
    Callbacks<bool> m_finished;
};

} // namespace quintfell
