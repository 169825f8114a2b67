#pragma once

#include <gmock/gmock.h>

namespace quintfell {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

} // namespace quintfell
