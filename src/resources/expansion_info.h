#pragma once

#include <cstdint>

namespace quintfell {

// The archive of client files that the store delivers beside this build. It is asked for by these two numbers.
struct ExpansionInfo {
    static constexpr std::int32_t VERSION_CODE = 1;
    static constexpr std::int64_t MAIN_PACKAGE_SIZE = 0; // bytes; 0 while no archive belongs to the build
};

} // namespace quintfell
