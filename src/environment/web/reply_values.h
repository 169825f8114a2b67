#pragma once

#include "core/math/numbers.h"
#include "core/serialization/value.h"
#include "core/text/string_utils.h"

namespace quintfell {

// These read a text or a number from a reply. The web service may write a number as a text and vice versa. A missing
// value is empty or 0.
inline std::string textIn(const Value& field) {
    return field.isNone() ? "" : field.toText();
}

inline std::int32_t integerIn(const Value& field) {
    return field.isText() ? StringUtils::safeParseInt(field.text(), 0) : toInt32(field.number());
}

inline std::vector<std::string> textsIn(const Value& field) {
    std::vector<std::string> texts;
    for (const Value& entry : field.list())
        texts.push_back(textIn(entry));
    return texts;
}

} // namespace quintfell
