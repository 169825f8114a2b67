#pragma once

#include <string_view>

namespace quintfell {

// Compares a value of the game with the argument of a description.
using NumericOp = bool (*)(int value, int argument);

namespace NumericOpFactory {

// Reads "<", "<=", ">", ">=" or "==". Any other text is logged and gives a comparison that is always false.
NumericOp serialize(std::string_view text);

} // namespace NumericOpFactory

} // namespace quintfell
