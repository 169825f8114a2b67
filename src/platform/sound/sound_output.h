#pragma once

#include "core/serialization/value.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

// A decoded sound, ready to be played any number of times.
class SoundClip;
class SoundDevice;
struct ArrivingSound;

// A sound that plays. Destroying it stops the sound without a click, and its end is then reported no more.
class PlayingSound {
public:
    virtual ~PlayingSound() = default;
    virtual void setVolume(double volume) = 0;

    // -1 is left, 1 is right.
    virtual void setPan(double pan) = 0;
    virtual std::chrono::milliseconds position() const = 0;
};

// The loudspeaker. Without a sound device everything plays on in silence.
class SoundOutput {
public:
    struct Start {
        std::chrono::milliseconds position{0};
        double volume = 1;
        double pan = 0;
    };
    using Completed = std::function<void()>;

    // The device of this machine.
    static SoundOutput& instance();

    // Renders into memory instead, and only when render() asks for it.
    static std::unique_ptr<SoundOutput> intoMemory();

    ~SoundOutput();
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    // Reads any usual sound file. Throws DataError.
    std::shared_ptr<const SoundClip> decode(std::span<const std::uint8_t> file);

    // Answers none when too many sounds play already. The end is reported from tick().
    std::unique_ptr<PlayingSound> play(std::shared_ptr<const SoundClip> clip, Start start, Completed completed);

    // Plays a long file while it is read, always so much ahead. Throws DataError when it can't be read.
    std::unique_ptr<PlayingSound> playFile(const std::string& path, std::chrono::milliseconds ahead, Start start,
                                           Completed completed);

    // The same for a file in memory, which is read only a little ahead.
    std::unique_ptr<PlayingSound> playBytes(std::shared_ptr<const Value::Bytes> file, Start start, Completed completed);

    // The same for a file that still arrives. The sound pauses where no more is there.
    std::unique_ptr<PlayingSound> playArriving(std::shared_ptr<const ArrivingSound> file,
                                               std::chrono::milliseconds ahead, Start start, Completed completed);

    // Once a frame: refills what is read while it plays, and reports what has ended.
    void tick();

    static constexpr int RENDERED_RATE = 44100;

    // The next frames, left and right in turn.
    std::vector<float> render(int frames);

private:
    explicit SoundOutput(std::shared_ptr<SoundDevice> device);

    std::shared_ptr<SoundDevice> m_device;
};

} // namespace quintfell
