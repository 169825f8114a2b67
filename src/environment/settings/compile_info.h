#pragma once

#include <string>
#include <string_view>

namespace quintfell {

// Both are written by the build.
extern const char* const COMPILE_INFO_TEXT;
extern const char* const PACKAGE_VERSION;

// What was built, and when.
class CompileInfo {
public:
    static const CompileInfo& instance();

    // From lines such as "Rev: 47e6980".
    explicit CompileInfo(std::string_view text);

    const std::string revision;
    const std::string buildTime;
    const std::string tag;
};

} // namespace quintfell
