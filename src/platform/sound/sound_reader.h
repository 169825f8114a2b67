#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

// A sound file that is played while it is still on its way.
struct ArrivingSound {
    Value::Bytes bytes;    // so far
    std::size_t total = 0; // of the whole file
};

// Reads a sound of any usual format, from memory or from a file, as stereo samples.
class SoundReader {
public:
    // All throw DataError. Bytes that are not shared with the reader must outlive it.
    explicit SoundReader(std::span<const std::uint8_t> bytes);
    explicit SoundReader(std::shared_ptr<const Value::Bytes> bytes);
    explicit SoundReader(const std::string& path);

    // Some formats can't be read before the whole file is there.
    explicit SoundReader(std::shared_ptr<const ArrivingSound> sound);
    ~SoundReader();

    int rate() const;
    double seconds() const; // as its header says
    void seek(std::int64_t frame);

    // The next frames have yet to arrive.
    bool awaitsMore() const;

    // The next frames, left and right in turn; fewer than asked for at the end.
    std::vector<std::int16_t> read(int frames);

private:
    struct Input;

    std::unique_ptr<Input> m_input;
};

} // namespace quintfell
