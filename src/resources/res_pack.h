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

// A delivery unit of resources: a file below the client root, or what the program carries in itself. It loads when a
// handle needs it or because it belongs to the preload set; handles read their content from it.
class ResPack {
public:
    enum State { STATE_INITIAL = 0, STATE_ERROR = 1, STATE_LOADED = 2, STATE_FETCHING = 3 };

    struct Progress {
        std::int64_t loaded = 0;
        std::int64_t total = 0;
    };

    // None, with a log line, for a record of an unknown kind.
    static std::unique_ptr<ResPack> tryCreate(const Archive& record);

    ResPack(const ResPack&) = delete;
    ResPack& operator=(const ResPack&) = delete;
    virtual ~ResPack() = default;

    const std::string& name() const { return m_name; }
    const Value& record() const { return m_record; }
    State state() const { return m_state; }
    bool isToPreload() const { return m_isToPreload; }
    bool hasTag(std::string_view tag) const;

    // The atlas budget may unload it.
    bool isAutoDisposed() const { return m_isAutoDisposed; }

    // Gives its data up as soon as its handles have theirs.
    bool unloadsWhenLoaded() const { return m_unloadsWhenLoaded; }

    // Bytes of the file. The size in the index stands in until the real one is known.
    const Progress& progress() const { return m_progress; }

    const std::string& revision() const { return m_revision; }
    void setRevision(std::string revision) { m_revision = std::move(revision); }

    // It failed for a reason that may pass, a download or lack of room, and has rested long enough to be asked again.
    bool isRetryDue() const;

    // Loads the pack unless it is loading already. The handle is told how that ended, maybe within this call.
    void fetchResource(IndexedResHandler& handle);

    // Starts nothing. The handle is told how the next fetch ends, and after a failure how the one after it does.
    void addFetchCompleteListener(IndexedResHandler& handle);

    // Loads a pack that no handle has asked for.
    void preload();

    // Called at the end of every fetch, as the last thing.
    [[nodiscard]] Subscription onFinished(std::function<void(bool loaded)> callback) {
        return m_finished.add(std::move(callback));
    }

    // What a loaded pack holds of a resource; none, with a log line, when there is no such thing.
    virtual RawRes getResByName(const std::string& name, const std::string& locale) const = 0;

    // Drops what the pack holds of its file.
    virtual void unloadSourceData() { m_state = STATE_INITIAL; }

    // Drops also what its handles took from it, once they have let go. A fetch that runs goes on.
    virtual void freeAllData();

protected:
    ResPack(const Archive& record, std::string_view className);

    virtual void fetch() = 0;
    void setState(State state) { m_state = state; }
    void setProgress(Progress progress) { m_progress = progress; }

    // The ends of a fetch: good, bad for good, and bad for now.
    void fetchComplete() { finish(STATE_LOADED); }
    void handleFatalError(std::string_view message);
    void handlePassingError(std::string_view message);

    std::string logLine(std::string_view message) const;
    const std::string& className() const { return m_className; }

private:
    void finish(State state, std::optional<std::int64_t> retryTime = {});

    Value m_record;          // of the index
    std::string m_className; // for the log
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
