#include "platform/sound/sound_reader.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <sndfile.h>

#include <algorithm>

namespace quintfell {

namespace {

constexpr int MOST_CHANNELS = 8;
constexpr int LOWEST_RATE = 1000;
constexpr int HIGHEST_RATE = 192000;

constexpr sf_count_t READ_AHEAD = 256 << 10; // more than one read() takes in any usual format

struct Memory {
    std::span<const std::uint8_t> bytes;
    const ArrivingSound* arriving = nullptr; // if set, used instead of the bytes
    sf_count_t position = 0;

    std::span<const std::uint8_t> there() const { return arriving ? std::span(arriving->bytes) : bytes; }
};

sf_count_t length(void* user) {
    const auto& memory = *static_cast<Memory*>(user);
    return static_cast<sf_count_t>(memory.arriving ? memory.arriving->total : memory.bytes.size());
}

sf_count_t seekTo(sf_count_t offset, int whence, void* user) {
    auto& memory = *static_cast<Memory*>(user);
    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? memory.position : length(user);
    memory.position = std::clamp<sf_count_t>(from + offset, 0, length(user));
    return memory.position;
}

sf_count_t readBytes(void* target, sf_count_t count, void* user) {
    auto& memory = *static_cast<Memory*>(user);
    const std::span<const std::uint8_t> there = memory.there();
    const sf_count_t left = std::max<sf_count_t>(0, std::ssize(there) - memory.position);
    count = std::clamp<sf_count_t>(count, 0, left);
    std::copy_n(there.data() + memory.position, count, static_cast<std::uint8_t*>(target));
    memory.position += count;
    return count;
}

sf_count_t refuseToWrite(const void*, sf_count_t, void*) {
    return 0;
}

sf_count_t tell(void* user) {
    return static_cast<Memory*>(user)->position;
}

SF_VIRTUAL_IO fromMemory = {length, seekTo, readBytes, refuseToWrite, tell};

} // namespace

struct SoundReader::Input {
    Memory memory;
    SF_INFO info{};
    SNDFILE* file = nullptr;
    std::shared_ptr<const void> shared; // keeps the memory alive

    ~Input() { sf_close(file); }

    void check() const {
        if (!file)
            throw DataError(concat("no sound that can be read: ", sf_strerror(nullptr)));
        // Checked first, because the amount of memory depends on both values.
        if (info.channels > MOST_CHANNELS || info.samplerate < LOWEST_RATE || info.samplerate > HIGHEST_RATE)
            throw DataError(concat("impossible sound: ", info.channels, " channels at ", info.samplerate, " Hz"));
    }
};

SoundReader::SoundReader(std::span<const std::uint8_t> bytes) : m_input(std::make_unique<Input>(Input{{bytes}})) {
    m_input->file = sf_open_virtual(&fromMemory, SFM_READ, &m_input->info, &m_input->memory);
    m_input->check();
}

SoundReader::SoundReader(std::shared_ptr<const Value::Bytes> bytes) : SoundReader(std::span(*bytes)) {
    m_input->shared = std::move(bytes);
}

SoundReader::SoundReader(const std::string& path) : m_input(std::make_unique<Input>()) {
    m_input->file = sf_open(path.c_str(), SFM_READ, &m_input->info);
    m_input->check();
}

SoundReader::SoundReader(std::shared_ptr<const ArrivingSound> sound)
    : m_input(std::make_unique<Input>(Input{{.arriving = sound.get()}})) {
    m_input->file = sf_open_virtual(&fromMemory, SFM_READ, &m_input->info, &m_input->memory);
    m_input->check();
    m_input->shared = std::move(sound);
}

SoundReader::~SoundReader() = default;

bool SoundReader::awaitsMore() const {
    const auto& [bytes, arriving, position] = m_input->memory;
    return arriving && arriving->bytes.size() < arriving->total && std::ssize(arriving->bytes) < position + READ_AHEAD;
}

int SoundReader::rate() const {
    return m_input->info.samplerate;
}

double SoundReader::seconds() const {
    return static_cast<double>(m_input->info.frames) / rate();
}

void SoundReader::seek(std::int64_t frame) {
    sf_seek(m_input->file, frame, SEEK_SET);
}

std::vector<std::int16_t> SoundReader::read(int frames) {
    const int channels = m_input->info.channels;
    std::vector<std::int16_t> samples(static_cast<std::size_t>(frames) * channels);
    const auto count =
        static_cast<std::size_t>(std::max<sf_count_t>(0, sf_readf_short(m_input->file, samples.data(), frames)));
    std::vector<std::int16_t> stereo(count * 2);
    for (std::size_t i = 0; i < count; ++i) {
        stereo[i * 2] = samples[i * channels];
        stereo[i * 2 + 1] = samples[i * channels + (channels > 1 ? 1 : 0)];
    }
    return stereo;
}

} // namespace quintfell
