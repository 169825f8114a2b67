#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell::rules {

// A value in numbers.yaml. Reading a value that is missing throws an error with its name, so a slip in the file is
// never read as 0.
class Numbers {
public:
    Numbers(Value value, std::string path) : m_value(std::move(value)), m_path(std::move(path)) {}

    bool has(std::string_view key) const { return !m_value[key].isNone(); }

    // Returns the value at a key, or at several keys separated by dots.
    Numbers operator[](std::string_view keys) const;
    Numbers at(std::int64_t index) const;

    // Returns the entries of a list, or those of a map in the order of their keys.
    std::vector<Numbers> entries() const;
    std::int32_t size() const { return static_cast<std::int32_t>(m_value.list().size()); }

    // Returns the last key of the path to this value.
    std::string key() const { return m_path.substr(m_path.rfind('.') + 1); }

    double real() const;
    std::int32_t integer() const { return static_cast<std::int32_t>(real()); }
    std::int32_t integerOr(std::string_view key, std::int32_t otherwise) const;

    // Returns milliseconds. The file counts in seconds.
    std::int64_t duration() const { return static_cast<std::int64_t>(real() * 1000); }

    const std::string& text() const { return m_value.text(); }
    const Value& value() const { return m_value; }

private:
    Value m_value;
    std::string m_path;
};

Numbers numbers(std::string_view keys);

} // namespace quintfell::rules
