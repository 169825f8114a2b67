#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell::rules {

// A place in numbers.yaml. Asking for what isn't there throws, and says what: a slip in the file is never read as 0.
class Numbers {
public:
    Numbers(Value value, std::string path) : m_value(std::move(value)), m_path(std::move(path)) {}

    bool has(std::string_view key) const { return !m_value[key].isNone(); }

    // By a key, or by several with dots between them.
    Numbers operator[](std::string_view keys) const;
    Numbers at(std::int64_t index) const;

    // The entries of a list, or those of a map in the order of their keys.
    std::vector<Numbers> entries() const;
    std::int32_t size() const { return static_cast<std::int32_t>(m_value.list().size()); }

    // The last key that led here.
    std::string key() const { return m_path.substr(m_path.rfind('.') + 1); }

    double real() const;
    std::int32_t integer() const { return static_cast<std::int32_t>(real()); }
    std::int32_t integerOr(std::string_view key, std::int32_t otherwise) const;

    // The file counts in seconds, the rules in milliseconds.
    std::int64_t duration() const { return static_cast<std::int64_t>(real() * 1000); }

    const std::string& text() const { return m_value.text(); }
    const Value& value() const { return m_value; }

private:
    Value m_value;
    std::string m_path;
};

Numbers numbers(std::string_view keys);

} // namespace quintfell::rules
