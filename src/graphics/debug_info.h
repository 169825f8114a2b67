#pragma once

#include "core/math/transform.h"

#include <string>

namespace quintfell {

// A matrix as people read it, for logs: "T(10.00, 0.00) S(2.00, 2.00) Rot = 90.00 deg". One that is skewed tells its
// two skews, in radians, instead of the turn.
std::string decompose(const Matrix& matrix);

} // namespace quintfell
