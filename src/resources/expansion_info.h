#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// What a release says of the archive of client files that the store delivers beside it, and by which that is asked for.
// The text, expansion_info.txt, is compiled in.
class ExpansionInfo {
public:
    static const ExpansionInfo& instance();

    // Lines of a name, a colon and a value. What is missing is reported as a fatal error and counts as 0.
    explicit ExpansionInfo(std::string_view description);

    std::int32_t versionCode() const;

    // In bytes; 0 while no archive belongs to the build.
    std::int32_t mainPackageSize() const;

private:
    std::string m_versionCode;
    std::string m_mainPackageSize;
};

} // namespace quintfell
