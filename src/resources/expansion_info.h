#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// The version and size of the expansion archive, which the store delivers beside the program and which contains client
// files. They are read from expansion_info.txt, which is compiled into the program.
class ExpansionInfo {
public:
    static const ExpansionInfo& instance();

    // Reads lines with a name, a colon and a value. A missing value is reported as a fatal error and counts as 0.
    explicit ExpansionInfo(std::string_view description);

    std::int32_t versionCode() const;

    // In bytes; 0 if the build has no archive.
    std::int32_t mainPackageSize() const;

private:
    std::string m_versionCode;
    std::string m_mainPackageSize;
};

} // namespace quintfell
