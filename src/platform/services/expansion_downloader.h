#pragma once

#include "core/events/callbacks.h"
#include "core/events/signal.h"
#include "core/serialization/value.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>

namespace quintfell {

class PartialFile;
struct HttpResponse;

// Downloads the archive of client files that a phone's store delivers beside the program. The Worker writes it to a
// file during the download, because it may be too large for the memory. Only a complete file gets its name.
class ExpansionDownloader {
public:
    enum class State {
        DOWNLOADING,
        PAUSED_NETWORK_UNAVAILABLE,
        FAILED_FETCHING_URL,
        FAILED_STORAGE,
        FAILED,
    };

    // For tests: simulated failures.
    struct Trouble {
        bool isUnsupported = false;
        bool pauses = false; // while this is true, download() only reports a pause
    };

    explicit ExpansionDownloader(const std::filesystem::path& dataFolder);

    static std::string_view stateText(State state);
    static bool isPause(State state) { return state == State::PAUSED_NETWORK_UNAVAILABLE; }
    static bool isFailure(State state) { return state >= State::FAILED_FETCHING_URL; }

    bool isSupported() const { return !trouble.isUnsupported; }
    void setSource(std::string address) { m_source = std::move(address); }

    // Sets the archive that belongs to this build. A size of 0 accepts any size.
    void require(std::int32_t versionCode, std::int64_t size);
    const std::filesystem::path& file() const { return m_file; }
    bool isPresent() const;

    // Starts the download. Callbacks are never called within this function. After a failure or the completion there are
    // no further callbacks.
    void download();

    // The callback gets the state and a message for the player.
    [[nodiscard]] Subscription onStatus(std::function<void(State, std::string_view message)> callback) {
        return m_status.add(std::move(callback));
    }

    // The total is 0 while it is unknown.
    [[nodiscard]] Subscription onProgress(std::function<void(std::int64_t loaded, std::int64_t total)> callback) {
        return m_progress.add(std::move(callback));
    }

    IObservable& completed() { return m_completed; }

    Trouble trouble;

private:
    void begin();
    void onHeard(std::int64_t loaded, std::int64_t total);
    void takePiece(std::span<const std::uint8_t> piece);
    void writePart();
    void finish(const HttpResponse& response);
    void keepArchive();
    void tell(State state);
    bool fits(std::uintmax_t size) const { return m_size == 0 || size == static_cast<std::uintmax_t>(m_size); }

    std::filesystem::path m_folder; // the folder for archives
    std::string m_source;
    std::filesystem::path m_file;
    std::int64_t m_size = 0;
    std::shared_ptr<PartialFile> m_archive; // exists during the download
    std::int64_t m_written = 0;
    Value::Bytes m_part; // the received data that wasn't passed to the Worker yet
    Callbacks<State, std::string_view> m_status;
    Callbacks<std::int64_t, std::int64_t> m_progress;
    Signal m_completed;
    Subscription m_work;
};

} // namespace quintfell
