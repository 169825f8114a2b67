#pragma once

#include "core/serialization/value.h"

namespace quintfell::rules {

// Compares numbers.yaml with the keys in number_keys.yaml. Throws std::logic_error, which names every key that is
// missing and every unknown one: a slip shows at the start, and not when a rule first needs the number.
void checkKeys(const Value& numbers, const Value& keys);

} // namespace quintfell::rules
