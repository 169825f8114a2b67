#include "resources/expansion_info.h"

#include "core/logger/logger.h"
#include "core/reports/error_handler.h"
#include "core/text/concat.h"
#include "core/text/string_utils.h"

namespace quintfell {

extern const char* const EXPANSION_INFO_TEXT;

static std::string readExpansionValue(std::string_view description, std::string_view name) {
    if (description.empty()) {
        ErrorHandler::fatalError(concat("ExpansionInfo : no data found to get ", name, " for expansion package."));
        return concat("no data (", name, ")");
    }
    const std::string beginning = concat(name, ":");
    for (const std::string& line : StringUtils::split(description, '\n'))
        if (line.starts_with(beginning))
            return std::string(StringUtils::trim(std::string_view(line).substr(beginning.size())));
    ErrorHandler::fatalError(concat("ExpansionInfo : can not get ", name, " for expansion package."));
    return concat(name, " not found");
}

const ExpansionInfo& ExpansionInfo::instance() {
    static const ExpansionInfo info(EXPANSION_INFO_TEXT);
    return info;
}

ExpansionInfo::ExpansionInfo(std::string_view description)
    : m_versionCode(readExpansionValue(description, "Version code")),
      m_mainPackageSize(readExpansionValue(description, "Main package size")) {
    Logger::info(concat("[ExpansionInfo] Version code: ", m_versionCode));
    Logger::info(concat("[ExpansionInfo] Main package size: ", m_mainPackageSize));
}

std::int32_t ExpansionInfo::versionCode() const {
    return StringUtils::safeParseInt(m_versionCode, 0);
}

std::int32_t ExpansionInfo::mainPackageSize() const {
    return StringUtils::safeParseInt(m_mainPackageSize, 0);
}

} // namespace quintfell
