#pragma once

#include "core/serialization/byte_reader.h"

#include <concepts>
#include <cstdint>
#include <string_view>
#include <vector>

namespace quintfell {

// Writes big-endian binary data for ByteReader.
class ByteWriter {
public:
    std::vector<std::uint8_t> data;

    void u8(std::integral auto number) { bigEndian(number, 1); }
    void u16(std::integral auto number) { bigEndian(number, 2); }
    void i32(std::integral auto number) { bigEndian(number, 4); }

    // Writes the text's length in two bytes, followed by the text. Throws DataError if the text is too long for that.
    void shortText(std::string_view text) {
        if (text.size() > 0xFFFF)
            throw DataError("a text of more than 65535 bytes");
        u16(text.size());
        data.insert(data.end(), text.begin(), text.end());
    }

private:
    void bigEndian(std::integral auto number, int bytes) {
        while (bytes-- > 0)
            data.push_back(static_cast<std::uint8_t>(static_cast<std::uint64_t>(number) >> 8 * bytes));
    }
};

} // namespace quintfell
