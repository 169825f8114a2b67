#pragma once

#include "core/serialization/value.h"

#include <bit>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

namespace quintfell {

// Thrown for invalid data from outside. The text says what is wrong. It is caught where the data comes in.
class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The deepest nesting of values that readers accept. Deeper data could exhaust the stack.
inline constexpr int DEEPEST_NESTING = 128;

// Reads big-endian binary data from front to back, never past its end.
class ByteReader {
public:
    explicit ByteReader(std::span<const std::uint8_t> data) : m_data(data) {}

    std::size_t position() const { return m_position; }
    std::size_t remaining() const { return m_data.size() - m_position; }

    std::span<const std::uint8_t> bytes(std::size_t count) {
        if (count > remaining())
            fail("the data ends too early");
        m_position += count;
        return m_data.subspan(m_position - count, count);
    }

    std::uint8_t u8() { return bytes(1)[0]; }
    std::uint16_t u16() { return static_cast<std::uint16_t>(bigEndian(2)); }
    std::uint32_t u32() { return static_cast<std::uint32_t>(bigEndian(4)); }
    std::int32_t i32() { return static_cast<std::int32_t>(u32()); }
    double real();

    // Returns a text that refers to the data and isn't copied.
    std::string_view letters(std::size_t length) {
        return {reinterpret_cast<const char*>(bytes(length).data()), length};
    }

    std::string text(std::size_t length) { return std::string(letters(length)); }

    // Checks a count of elements that take at least `bytesEach` bytes. Throws DataError if the remaining data can't
    // hold them.
    std::size_t count(std::int64_t count, std::size_t bytesEach) {
        if (count < 0 || static_cast<std::uint64_t>(count) > remaining() / bytesEach)
            fail("impossible count " + std::to_string(count));
        return static_cast<std::size_t>(count);
    }

    [[noreturn]] void fail(std::string_view what) const {
        throw DataError(std::string(what) + " at byte " + std::to_string(m_position));
    }

private:
    std::uint64_t bigEndian(std::size_t size) {
        std::uint64_t number = 0;
        for (const std::uint8_t byte : bytes(size))
            number = number << 8 | byte;
        return number;
    }

    std::span<const std::uint8_t> m_data;
    std::size_t m_position = 0;
};

inline double ByteReader::real() {
    return std::bit_cast<double>(bigEndian(8));
}

} // namespace quintfell
