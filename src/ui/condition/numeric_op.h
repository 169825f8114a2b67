#pragma once

#include <string_view>

namespace quintfell {

// A comparison of an observed value with the argument that a description gives.
using NumericOp = bool (*)(int value, int argument);

namespace NumericOpFactory {

// "<", "<=", ">", ">=" or "==". Any other text is logged and gives a comparison that never holds.
NumericOp serialize(std::string_view text);

} // namespace NumericOpFactory

} // namespace quintfell
