#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

// A sound file that is played while it is still being downloaded.
struct ArrivingSound {
    Value::Bytes bytes;    // the data that has arrived
    std::size_t total = 0; // the size of the whole file
};

// Decodes a sound file of any common format, from memory or from the disk, as stereo samples.
class SoundReader {
public:
    // All constructors throw DataError. The bytes of the span must outlive the reader.
    explicit SoundReader(std::span<const std::uint8_t> bytes);
    explicit SoundReader(std::shared_ptr<const Value::Bytes> bytes);
    explicit SoundReader(const std::string& path);

    // Some formats can't be read before the whole file has arrived.
    explicit SoundReader(std::shared_ptr<const ArrivingSound> sound);
    ~SoundReader();

    int rate() const;
    double seconds() const; // from the file's header
    void seek(std::int64_t frame);

    // True if the next frames may not have arrived yet.
    bool awaitsMore() const;

    // Returns the next frames, with a left and a right sample each. There are fewer than requested at the end.
    std::vector<std::int16_t> read(int frames);

private:
    struct Input;

    std::unique_ptr<Input> m_input;
};

} // namespace quintfell
