#pragma once

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace quintfell {

// The names of an enumeration's values, for the log and the console:
// inline const EnumNames<Mood> MOOD_NAMES{"Mood", {{Mood::Calm, "Calm"}, {Mood::Angry, "Angry"}}};
template <class Enum>
class EnumNames {
public:
    EnumNames(std::string_view enumeration, std::initializer_list<std::pair<Enum, std::string_view>> names)
        : m_enumeration(enumeration), m_names(names) {}

    // Returns the value's name. An unknown value is logged and gives its number in angle brackets.
    std::string toStr(Enum value) const {
        for (const auto& [known, name] : m_names)
            if (known == value)
                return std::string(name);
        Logger::error(concat("[Enum][", m_enumeration, "][Unknown value][", static_cast<int>(value), "]"));
        return concat("<", static_cast<int>(value), ">");
    }

    // Returns the value with this name. An unknown name is logged and gives 0.
    Enum fromStr(std::string_view name) const {
        for (const auto& [value, known] : m_names)
            if (known == name)
                return value;
        Logger::error(concat("[Enum][", m_enumeration, "][Unknown name][", name, "]"));
        return Enum{};
    }

private:
    std::string_view m_enumeration;
    std::vector<std::pair<Enum, std::string_view>> m_names;
};

} // namespace quintfell
