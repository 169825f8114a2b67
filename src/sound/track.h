#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/ref.h"
#include "platform/sound/sound_output.h"

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;
struct ArrivingSound;
struct HttpResponse;

// A piece of music, which can be paused. If play() is called too early, the music starts as soon as it is loaded.
class Track : public Referable {
public:
    explicit Track(SoundOutput& output) : m_output(output) {}

    // The callbacks must not destroy the track.
    void setCompleteCallBack(std::function<void()> callback) { m_completed = std::move(callback); }
    void setErrorCallBack(std::function<void()> callback) { m_failed = std::move(callback); }

    void setVolume(double volume);
    void setMute(bool mute);
    bool isPlaying() const { return m_channel != nullptr; }
    void play();
    void stop();

    // The next play() continues at the same place.
    void pause();

protected:
    virtual bool isReadyToPlay() const = 0;

    // Returns null if the device can't play another sound. Throws DataError for music that can't be decoded.
    virtual std::unique_ptr<PlayingSound> start(const SoundOutput::Start& from, SoundOutput::Completed completed) = 0;

    // Called when the music can begin, and again after each reload.
    void onReady();

    void errorNotice() { m_failed(); }

    SoundOutput& m_output;

private:
    bool m_isWaitForStart = false;
    double m_volume = 1;
    bool m_mute = false;
    std::chrono::milliseconds m_savedPosition{0};
    std::function<void()> m_completed;
    std::function<void()> m_failed;
    std::unique_ptr<PlayingSound> m_channel;
};

// Music that is decoded while it plays, from a local file or from a web server. A download begins at once, and the
// music may start before it is complete.
class TrackStream final : public Track {
public:
    TrackStream(SoundOutput& output, std::string address);

protected:
    bool isReadyToPlay() const override { return m_isReady; }
    std::unique_ptr<PlayingSound> start(const SoundOutput::Start& from, SoundOutput::Completed completed) override;

private:
    void download();
    void onProgress(std::int64_t received, std::int64_t total);
    void onLoaded(const HttpResponse& response);
    void begin();

    std::string m_address;
    bool m_isReady = true;
    bool m_isTried = false;
    std::shared_ptr<ArrivingSound> m_file; // the download; null for a local file
    Subscription m_loading;
};

// Music from a resource, which is decoded while it plays. If the resource is no sound, the track never starts, and the
// error callback isn't called.
class TrackRes final : public Track {
public:
    TrackRes(SoundOutput& output, std::string_view resourceId);

protected:
    bool isReadyToPlay() const override { return m_file != nullptr; }
    std::unique_ptr<PlayingSound> start(const SoundOutput::Start& from, SoundOutput::Completed completed) override;

private:
    void onLoaded();

    IResHandler& m_resHandler;
    std::shared_ptr<const Value::Bytes> m_file;
    Subscription m_loaded;
};

} // namespace quintfell
