#pragma once

#include "core/serialization/value.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

// A decoded sound, which can be played any number of times.
class SoundClip;
class SoundDevice;
class SoundReader;
struct ArrivingSound;

// A playing sound. Destroying the object stops the sound without a click. The end isn't reported then.
class PlayingSound {
public:
    virtual ~PlayingSound() = default;
    virtual void setVolume(double volume) = 0;

    // Sets the balance from -1, left, to 1, right.
    virtual void setPan(double pan) = 0;
    virtual std::chrono::milliseconds position() const = 0;
};

// Plays sounds on the device. Without a sound device everything works in the same way, but is silent.
class SoundOutput {
public:
    struct Start {
        std::chrono::milliseconds position{0};
        double volume = 1;
        double pan = 0;
    };
    using Completed = std::function<void()>;

    // Returns the output for the computer's own device.
    static SoundOutput& instance();

    // Makes an output that doesn't use a device. Sounds only advance in render(), which returns their samples.
    static std::unique_ptr<SoundOutput> intoMemory();

    // Makes an output for a computer without a device. Nothing is heard, but sounds last as long as everywhere.
    static std::unique_ptr<SoundOutput> silent();

    ~SoundOutput();
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    // Decodes a sound file of any common format. Throws DataError.
    std::shared_ptr<const SoundClip> decode(std::span<const std::uint8_t> file);

    // This and the next functions return null if too many sounds are playing. tick() reports the end of the sound.
    std::unique_ptr<PlayingSound> play(std::shared_ptr<const SoundClip> clip, Start start, Completed completed);

    // Plays a long file and reads it during the playback, always this much ahead. Throws DataError if it can't be read.
    std::unique_ptr<PlayingSound> playFile(const std::string& path, std::chrono::milliseconds ahead, Start start,
                                           Completed completed);

    // Like playFile(), for a file in memory.
    std::unique_ptr<PlayingSound> playBytes(std::shared_ptr<const Value::Bytes> file, std::chrono::milliseconds ahead,
                                            Start start, Completed completed);

    // Like playFile(), for a file that is still being downloaded. The sound pauses while there is no more data.
    std::unique_ptr<PlayingSound> playArriving(std::shared_ptr<const ArrivingSound> file,
                                               std::chrono::milliseconds ahead, Start start, Completed completed);

    // Call this once a frame. Continues the sounds that are read during the playback, and reports ended sounds.
    void tick();

    static constexpr int RENDERED_RATE = 44100;

    // Returns the next frames, with a left and a right sample each.
    std::vector<float> render(int frames);

private:
    explicit SoundOutput(std::shared_ptr<SoundDevice> device);

    std::unique_ptr<PlayingSound> playReader(std::unique_ptr<SoundReader> file, std::chrono::milliseconds ahead,
                                             Start start, Completed completed);
    void advanceInSilence();

    std::shared_ptr<SoundDevice> m_device;
    std::optional<std::int64_t> m_silentUntil; // set only for a silent output: the time that its sounds have reached
};

} // namespace quintfell
