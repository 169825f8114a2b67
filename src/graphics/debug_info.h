#pragma once

#include "core/math/transform.h"

#include <string>

namespace quintfell {

// Describes a matrix for logs: "T(10.00, 0.00) S(2.00, 2.00) Rot = 90.00 deg". A skewed matrix has its two skew angles,
// in radians, in place of the rotation.
std::string decompose(const Matrix& matrix);

} // namespace quintfell
