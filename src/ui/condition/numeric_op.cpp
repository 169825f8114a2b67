#include "ui/condition/numeric_op.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <utility>

namespace quintfell {

static constexpr std::pair<std::string_view, NumericOp> NUMERIC_OPS[] = {
    {"<", [](int value, int argument) { return value < argument; }},
    {"<=", [](int value, int argument) { return value <= argument; }},
    {">", [](int value, int argument) { return value > argument; }},
    {">=", [](int value, int argument) { return value >= argument; }},
    {"==", [](int value, int argument) { return value == argument; }},
};

NumericOp NumericOpFactory::serialize(std::string_view text) {
    for (const auto& [sign, compare] : NUMERIC_OPS)
        if (sign == text)
            return compare;
    Logger::error(concat("[NumericOpFactory] unknown type: ", text));
    return [](int, int) { return false; };
}

} // namespace quintfell
