#include "platform/sound/sound_output.h"

#include "core/lifetime/ref.h"
#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "platform/sound/sound_reader.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <array>
#include <deque>
#include <limits>

namespace quintfell {

namespace {

using namespace std::chrono_literals;
using std::chrono::milliseconds;

constexpr std::size_t MOST_SOUNDS_AT_ONCE = 48;
constexpr milliseconds FADE_BEFORE_STOP = 60ms; // the device needs a few periods to reach a new volume
constexpr int LONGEST_CLIP_SECONDS = 600;

// A stereo sound is played as two sounds, one for each side, so that its balance can be changed while it plays.
enum Side { LEFT, RIGHT };
using Sources = std::array<ALuint, 2>;
using Buffers = std::array<ALuint, 2>;

} // namespace

class Voice;

// An open sound device. It is destroyed after the last clip and the last sound that use it.
class SoundDevice {
public:
    explicit SoundDevice(ALCdevice* device, const ALCint* attributes = nullptr)
        : m_device(device), m_context(alcCreateContext(device, attributes)) {}
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    ~SoundDevice() {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(m_context);
        alcCloseDevice(m_device);
    }

    ALCdevice* device() const { return m_device; }
    void use() const { alcMakeContextCurrent(m_context); }

    // Fades the sources out before they stop, because a sound that is cut off makes a click.
    void fadeAndStop(const Sources& sources, std::shared_ptr<const void> played) {
        for (const ALuint source : sources)
            alSourcef(source, AL_GAIN, 0);
        m_fading.push_back({sources, std::move(played), Clock::now() + FADE_BEFORE_STOP.count()});
    }

    void stopFaded(std::int64_t now) {
        std::erase_if(m_fading, [now](const Fading& sound) {
            if (sound.end > now)
                return false;
            alSourceStopv(2, sound.sources.data());
            alDeleteSources(2, sound.sources.data());
            return true;
        });
    }

    std::vector<Voice*> voices;

private:
    struct Fading {
        Sources sources;
        std::shared_ptr<const void> played; // keeps the buffers alive that the sources still read
        std::int64_t end;
    };

    ALCdevice* m_device;
    ALCcontext* m_context;
    std::vector<Fading> m_fading;
};

// A pair of buffers on the device, one for each side.
class SoundClip {
public:
    SoundClip(std::shared_ptr<const SoundDevice> device, std::span<const std::int16_t> stereo, int rate)
        : m_device(std::move(device)) {
        m_device->use();
        alGenBuffers(2, m_buffers.data());
        fill(stereo, rate);
    }
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    ~SoundClip() {
        m_device->use();
        alDeleteBuffers(2, m_buffers.data());
    }

    void fill(std::span<const std::int16_t> stereo, int rate) {
        std::vector<std::int16_t> oneEar(stereo.size());
        for (const Side side : {LEFT, RIGHT}) {
            std::fill(oneEar.begin(), oneEar.end(), std::int16_t(0));
            for (std::size_t i = side; i < stereo.size(); i += 2)
                oneEar[i] = stereo[i];
            alBufferData(m_buffers[side], AL_FORMAT_STEREO16, oneEar.data(),
                         static_cast<ALsizei>(oneEar.size() * sizeof oneEar[0]), rate);
        }
        m_duration = milliseconds(static_cast<std::int64_t>(stereo.size()) / 2 * 1000 / rate);
    }

    const Buffers& buffers() const { return m_buffers; }
    milliseconds duration() const { return m_duration; }

private:
    std::shared_ptr<const SoundDevice> m_device;
    Buffers m_buffers{};
    milliseconds m_duration{0};
};

class Voice : public PlayingSound, public Referable {
public:
    Voice(std::shared_ptr<SoundDevice> device, const SoundOutput::Start& start, SoundOutput::Completed completed)
        : m_device(std::move(device)), m_completed(std::move(completed)), m_volume(start.volume), m_pan(start.pan) {
        m_device->use();
        alGenSources(2, m_sources.data());
        // Sends each source only to its own side. By default the device would mix the two, like sounds in a room.
        for (const ALuint source : m_sources)
            alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        m_device->voices.push_back(this);
        applyVolume();
    }

    ~Voice() override { std::erase(m_device->voices, this); }

    void setVolume(double volume) override {
        m_volume = volume;
        applyVolume();
    }

    void setPan(double pan) override {
        m_pan = pan;
        applyVolume();
    }

    // Continues the playback. Returns true when the sound has ended.
    virtual bool advance() = 0;

    bool isCompleted() const { return m_isCompleted; }

    void complete() {
        m_isCompleted = true;
        if (const auto completed = std::exchange(m_completed, nullptr))
            completed();
    }

protected:
    void start() { alSourcePlayv(2, m_sources.data()); }

    bool stopped() const {
        ALint state = AL_STOPPED;
        alGetSourcei(m_sources[LEFT], AL_SOURCE_STATE, &state);
        return state == AL_STOPPED;
    }

    milliseconds offset() const {
        m_device->use();
        ALfloat seconds = 0;
        alGetSourcef(m_sources[LEFT], AL_SEC_OFFSET, &seconds);
        return milliseconds(static_cast<std::int64_t>(seconds * 1000));
    }

    void fadeAndStop(std::shared_ptr<const void> played) {
        m_device->use();
        m_device->fadeAndStop(m_sources, std::move(played));
    }

    const std::shared_ptr<SoundDevice> m_device;
    Sources m_sources{};

private:
    void applyVolume() {
        m_device->use();
        alSourcef(m_sources[LEFT], AL_GAIN, static_cast<float>(m_volume * std::clamp(1 - m_pan, 0.0, 1.0)));
        alSourcef(m_sources[RIGHT], AL_GAIN, static_cast<float>(m_volume * std::clamp(1 + m_pan, 0.0, 1.0)));
    }

    SoundOutput::Completed m_completed;
    double m_volume;
    double m_pan;
    bool m_isCompleted = false;
};

class ClipVoice : public Voice {
public:
    ClipVoice(std::shared_ptr<SoundDevice> device, std::shared_ptr<const SoundClip> clip,
              const SoundOutput::Start& begin, SoundOutput::Completed completed)
        : Voice(std::move(device), begin, std::move(completed)), m_clip(std::move(clip)) {
        for (const Side side : {LEFT, RIGHT}) {
            alSourcei(m_sources[side], AL_BUFFER, static_cast<ALint>(m_clip->buffers()[side]));
            if (begin.position > 0ms && begin.position < m_clip->duration())
                alSourcef(m_sources[side], AL_SEC_OFFSET, static_cast<float>(begin.position.count()) / 1000);
        }
        start();
    }

    ~ClipVoice() override { fadeAndStop(m_clip); }

    milliseconds position() const override { return offset(); }
    bool advance() override { return stopped(); }

private:
    std::shared_ptr<const SoundClip> m_clip;
};

// Plays a file that is read in pieces, which are queued on the sources.
class FileVoice : public Voice {
public:
    FileVoice(std::shared_ptr<SoundDevice> device, std::unique_ptr<SoundReader> file, milliseconds ahead,
              const SoundOutput::Start& begin, SoundOutput::Completed completed)
        : Voice(std::move(device), begin, std::move(completed)),
          m_file(std::move(file)),
          m_played(begin.position),
          m_mostPieces(static_cast<std::size_t>(std::max<std::int64_t>(2, ahead / PIECE))) {
        if (begin.position > 0ms) // a file that is still arriving may not support seeking
            m_file->seek(begin.position.count() * m_file->rate() / 1000);
        readAhead();
        start();
    }

    ~FileVoice() override { fadeAndStop(std::make_shared<std::deque<Piece>>(std::move(m_pieces))); }

    milliseconds position() const override { return m_played + offset(); }

    bool advance() override {
        drop(playedPieces());
        const std::size_t earlier = m_pieces.size();
        readAhead();
        // If the sources have stopped, the file has ended, its next data hasn't arrived, or the program was busy for
        // too long. They may have stopped after the played pieces were counted. So all earlier pieces are dropped, and
        // only the new ones are played.
        if (stopped()) {
            drop(earlier);
            if (!m_pieces.empty())
                start();
        }
        return m_pieces.empty() && !m_file->awaitsMore();
    }

private:
    static constexpr milliseconds PIECE = 250ms;

    using Piece = std::unique_ptr<SoundClip>;

    std::size_t playedPieces() const {
        m_device->use();
        std::array<ALint, 2> played{};
        for (const Side side : {LEFT, RIGHT})
            alGetSourcei(m_sources[side], AL_BUFFERS_PROCESSED, &played[side]);
        return static_cast<std::size_t>(std::min(played[LEFT], played[RIGHT]));
    }

    void drop(std::size_t pieces) {
        for (; pieces > 0; --pieces) {
            for (const Side side : {LEFT, RIGHT}) {
                ALuint buffer = 0;
                alSourceUnqueueBuffers(m_sources[side], 1, &buffer);
            }
            m_played += m_pieces.front()->duration();
            m_pieces.pop_front();
        }
    }

    void readAhead() {
        while (m_pieces.size() < m_mostPieces && !m_file->awaitsMore()) {
            const auto samples = m_file->read(static_cast<int>(m_file->rate() * PIECE / 1s));
            if (samples.empty())
                return;
            m_pieces.push_back(std::make_unique<SoundClip>(m_device, samples, m_file->rate()));
            for (const Side side : {LEFT, RIGHT})
                alSourceQueueBuffers(m_sources[side], 1, &m_pieces.back()->buffers()[side]);
        }
    }

    std::unique_ptr<SoundReader> m_file;
    std::deque<Piece> m_pieces;
    milliseconds m_played;
    std::size_t m_mostPieces;
};

SoundOutput::SoundOutput(std::shared_ptr<SoundDevice> device) : m_device(std::move(device)) {}

SoundOutput::~SoundOutput() {
    m_device->use();
    m_device->stopFaded(std::numeric_limits<std::int64_t>::max());
}

// Silences the messages of the sound library, which writes a dozen lines if there is no sound card. The program logs
// one line itself. The environment is changed before main(), when there are no other threads yet that could read it.
[[maybe_unused]] static const bool IS_SOUND_LIBRARY_QUIET = setenv("ALSOFT_LOGLEVEL", "0", 0) == 0;
static void ignoreSoundCardErrors(const char*, int, const char*, int, const char*, ...) {}

SoundOutput& SoundOutput::instance() {
    static const std::unique_ptr<SoundOutput> output = [] {
        snd_lib_error_set_handler(ignoreSoundCardErrors);
        if (ALCdevice* device = alcOpenDevice(nullptr))
            return std::unique_ptr<SoundOutput>(new SoundOutput(std::make_shared<SoundDevice>(device)));
        Logger::info("[SoundOutput] No sound device: all sounds are silent");
        return silent();
    }();
    return *output;
}

std::unique_ptr<SoundOutput> SoundOutput::intoMemory() {
    const auto open =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_STEREO_SOFT,
                                 ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT,
                                 ALC_FREQUENCY,
                                 RENDERED_RATE,
                                 0};
    return std::unique_ptr<SoundOutput>(new SoundOutput(std::make_shared<SoundDevice>(open(nullptr), attributes)));
}

std::unique_ptr<SoundOutput> SoundOutput::silent() {
    auto output = intoMemory();
    output->m_silentUntil = Clock::now();
    return output;
}

std::vector<float> SoundOutput::render(int frames) {
    const auto render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    std::vector<float> samples(static_cast<std::size_t>(frames) * 2);
    render(m_device->device(), samples.data(), frames);
    return samples;
}

std::shared_ptr<const SoundClip> SoundOutput::decode(std::span<const std::uint8_t> bytes) {
    SoundReader file(bytes);
    std::vector<std::int16_t> samples;
    for (auto piece = file.read(file.rate()); !piece.empty(); piece = file.read(file.rate())) {
        samples.insert(samples.end(), piece.begin(), piece.end());
        if (samples.size() / 2 / file.rate() > LONGEST_CLIP_SECONDS)
            throw DataError("a sound too long to be kept in memory");
    }
    return std::make_shared<SoundClip>(m_device, samples, file.rate());
}

std::unique_ptr<PlayingSound> SoundOutput::play(std::shared_ptr<const SoundClip> clip, Start start,
                                                Completed completed) {
    if (m_device->voices.size() >= MOST_SOUNDS_AT_ONCE)
        return nullptr;
    return std::make_unique<ClipVoice>(m_device, std::move(clip), start, std::move(completed));
}

std::unique_ptr<PlayingSound> SoundOutput::playFile(const std::string& path, std::chrono::milliseconds ahead,
                                                    Start start, Completed completed) {
    return playReader(std::make_unique<SoundReader>(path), ahead, start, std::move(completed));
}

std::unique_ptr<PlayingSound> SoundOutput::playBytes(std::shared_ptr<const Value::Bytes> file,
                                                     std::chrono::milliseconds ahead, Start start,
                                                     Completed completed) {
    return playReader(std::make_unique<SoundReader>(std::move(file)), ahead, start, std::move(completed));
}

std::unique_ptr<PlayingSound> SoundOutput::playArriving(std::shared_ptr<const ArrivingSound> file,
                                                        std::chrono::milliseconds ahead, Start start,
                                                        Completed completed) {
    return playReader(std::make_unique<SoundReader>(std::move(file)), ahead, start, std::move(completed));
}

std::unique_ptr<PlayingSound> SoundOutput::playReader(std::unique_ptr<SoundReader> file,
                                                      std::chrono::milliseconds ahead, Start start,
                                                      Completed completed) {
    if (m_device->voices.size() >= MOST_SOUNDS_AT_ONCE)
        return nullptr;
    return std::make_unique<FileVoice>(m_device, std::move(file), ahead, start, std::move(completed));
}

// Renders for nobody what would have been heard since the last call. After a long pause, the sounds only advance by a
// second, because more would take too long.
void SoundOutput::advanceInSilence() {
    constexpr std::int64_t LONGEST = 1000;
    const std::int64_t now = Clock::now();
    const std::int64_t passed = std::clamp<std::int64_t>(now - *m_silentUntil, 0, LONGEST);
    render(static_cast<int>(passed * RENDERED_RATE / 1000));
    m_silentUntil = now;
}

void SoundOutput::tick() {
    if (m_silentUntil)
        advanceInSilence();
    m_device->use();
    m_device->stopFaded(Clock::now());
    std::vector<Ref<Voice>> ended; // collected first, because a callback may end other sounds and start new ones
    for (Voice* voice : m_device->voices)
        if (!voice->isCompleted() && voice->advance())
            ended.emplace_back(voice);
    for (const Ref<Voice>& voice : ended)
        if (voice)
            voice->complete();
}

} // namespace quintfell
