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

// A piece of music that can pause and go on. It starts as soon as it is ready.
class Track : public Referable {
public:
    explicit Track(SoundOutput& output) : m_output(output) {}

    // The track must outlive the call.
    void setCompleteCallBack(std::function<void()> callback) { m_completed = std::move(callback); }
    void setErrorCallBack(std::function<void()> callback) { m_failed = std::move(callback); }

    void setVolume(double volume);
    void setMute(bool mute);
    bool isPlaying() const { return m_channel != nullptr; }
    void play();
    void stop();

    // Where it paused, the next play() goes on.
    void pause();

protected:
    virtual bool isReadyToPlay() const = 0;

    // Answers none when the device has no room for another sound. Throws DataError.
    virtual std::unique_ptr<PlayingSound> start(const SoundOutput::Start& from, SoundOutput::Completed completed) = 0;

    // The music is there, or another version of it.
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

// Music that is decoded while it plays: a file of this machine, or one of a web server, which is fetched at once and
// may play before it is whole.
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
    std::shared_ptr<ArrivingSound> m_file; // of a web server
    Subscription m_loading;
};

// Music from a resource.
class TrackRes final : public Track {
public:
    TrackRes(SoundOutput& output, std::string_view resourceId);

protected:
    bool isReadyToPlay() const override { return m_clip != nullptr; }
    std::unique_ptr<PlayingSound> start(const SoundOutput::Start& from, SoundOutput::Completed completed) override;

private:
    void onLoaded();

    IResHandler& m_resHandler;
    std::shared_ptr<const SoundClip> m_clip;
    Subscription m_loaded;
};

} // namespace quintfell
