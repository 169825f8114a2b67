#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace quintfell {

// Returns a small sound file. "wave" must return the value, from -1 to 1, for a frame and a channel.
inline std::vector<std::uint8_t> wavFile(int frames, int channels, const std::function<double(int, int)>& wave,
                                         int rate = 44100) {
    std::vector<std::uint8_t> file;
    const auto text = [&](const char* letters) { file.insert(file.end(), letters, letters + 4); };
    const auto number = [&](std::uint32_t value, int bytes) {
        for (int i = 0; i < bytes; ++i)
            file.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
    };
    const int frameSize = channels * 2;
    text("RIFF");
    number(36 + frames * frameSize, 4);
    text("WAVE");
    text("fmt ");
    number(16, 4);
    number(1, 2);
    number(channels, 2);
    number(rate, 4);
    number(rate * frameSize, 4);
    number(frameSize, 2);
    number(16, 2);
    text("data");
    number(frames * frameSize, 4);
    for (int frame = 0; frame < frames; ++frame)
        for (int channel = 0; channel < channels; ++channel)
            number(static_cast<std::uint16_t>(static_cast<std::int16_t>(wave(frame, channel) * 32767)), 2);
    return file;
}

} // namespace quintfell
