#include "tools/packer/synthesizer.h"

#include "core/text/concat.h"
#include "tools/packer/source_node.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <numbers>

namespace quintfell {

namespace {

constexpr int RATE = 44100;
constexpr double LONGEST = 20; // in seconds

using Samples = std::vector<float>;

class Voice {
public:
    explicit Voice(const SourceNode& node)
        : m_wave(node.text("wave", "sine")),
          m_start(node.number("start", 0)),
          m_length(node.number("length", 0.2)),
          m_pitch(node.number("pitch", 440)),
          m_pitchEnd(node.number("pitchEnd", m_pitch)),
          m_attack(node.number("attack", 0.005)),
          m_fade(node.number("fade", 4)),
          m_volume(node.number("volume", 0.5)),
          m_flutter(node.number("flutter", 0)),
          m_softness(node.number("softness", 0)) {
        node.allowOnly(
            {"wave", "start", "length", "pitch", "pitchEnd", "attack", "fade", "volume", "flutter", "softness"});
        if (m_wave != "sine" && m_wave != "triangle" && m_wave != "noise")
            node.get("wave").fail(concat("a wave is sine, triangle or noise, not '", m_wave, "'"));
        if (m_start < 0 || m_length <= 0 || m_start + m_length > LONGEST)
            node.fail(concat("a voice lies within the first ", LONGEST, " seconds"));
    }

    void addTo(Samples& samples) {
        const auto begin = static_cast<std::size_t>(m_start * RATE);
        const auto count = static_cast<std::size_t>(m_length * RATE);
        samples.resize(std::max(samples.size(), begin + count));
        for (std::size_t i = 0; i < count; ++i)
            samples[begin + i] += static_cast<float>(next(static_cast<double>(i) / RATE));
    }

private:
    double next(double time) {
        const double through = time / m_length;
        const double pitch = m_pitch * std::pow(m_pitchEnd / m_pitch, through);
        m_phase += pitch / RATE;
        const double raw = wave();
        m_smoothed += (raw - m_smoothed) * (1 - m_softness);
        const double flutter = m_flutter > 0 ? 0.5 + 0.5 * std::sin(2 * std::numbers::pi * m_flutter * time) : 1;
        const double rise = std::min(1.0, time / m_attack);
        // Fades out within the last hundredth of a second, so that there is no click.
        const double release = std::min(1.0, (m_length - time) / 0.01);
        return m_smoothed * m_volume * flutter * rise * release * std::exp(-m_fade * through);
    }

    double wave() {
        const double turn = m_phase - std::floor(m_phase);
        if (m_wave == "sine")
            return std::sin(2 * std::numbers::pi * turn);
        if (m_wave == "triangle")
            return 4 * std::abs(turn - 0.5) - 1;
        m_noise = m_noise * 1664525 + 1013904223; // always the same numbers, so that every build makes the same sound
        return m_noise / 2147483648.0 - 1;
    }

    std::string m_wave;
    double m_start;
    double m_length;
    double m_pitch;
    double m_pitchEnd;
    double m_attack;
    double m_fade;
    double m_volume;
    double m_flutter;
    double m_softness;
    double m_phase = 0;
    double m_smoothed = 0;
    std::uint32_t m_noise = 1;
};

// A file in memory. The sound library needs to seek in it, because it completes the header at the end.
struct MemoryFile {
    Value::Bytes data;
    sf_count_t position = 0;

    static MemoryFile& of(void* self) { return *static_cast<MemoryFile*>(self); }

    static sf_count_t length(void* self) { return static_cast<sf_count_t>(of(self).data.size()); }
    static sf_count_t tell(void* self) { return of(self).position; }
    static sf_count_t read(void*, sf_count_t, void*) { return 0; }

    static sf_count_t seek(sf_count_t offset, int from, void* self) {
        return of(self).position = offset + (from == SEEK_CUR ? tell(self) : from == SEEK_END ? length(self) : 0);
    }

    static sf_count_t write(const void* bytes, sf_count_t count, void* self) {
        MemoryFile& file = of(self);
        file.data.resize(std::max(file.data.size(), static_cast<std::size_t>(file.position + count)));
        std::memcpy(&file.data[static_cast<std::size_t>(file.position)], bytes, static_cast<std::size_t>(count));
        file.position += count;
        return count;
    }
};

Value::Bytes encode(const Samples& samples) {
    MemoryFile file;
    SF_VIRTUAL_IO access{MemoryFile::length, MemoryFile::seek, MemoryFile::read, MemoryFile::write, MemoryFile::tell};
    SF_INFO format{};
    format.samplerate = RATE;
    format.channels = 1;
    format.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    SNDFILE* out = sf_open_virtual(&access, SFM_WRITE, &format, &file);
    if (!out)
        throw std::runtime_error(concat("no sound can be written: ", sf_strerror(nullptr)));
    sf_write_float(out, samples.data(), static_cast<sf_count_t>(samples.size()));
    sf_close(out);
    return std::move(file.data);
}

} // namespace

std::vector<Resource> synthesizeSound(const SourceFile& file, const ResourceContext& context) {
    const SourceNode source = SourceNode::parse(file.path, file.data);
    source.allowOnly({"voices"});
    Samples samples;
    for (const SourceNode& voice : source.get("voices").elements())
        Voice(voice).addTo(samples);
    if (samples.empty())
        source.fail("a sound needs at least one voice");
    for (float& sample : samples)
        sample = std::tanh(sample); // limits loud samples smoothly instead of cutting them off
    Resource sound = Resource::asset(file.id, "sound", encode(samples));
    sound.description = context.tree.description(file);
    return {std::move(sound)};
}

} // namespace quintfell
