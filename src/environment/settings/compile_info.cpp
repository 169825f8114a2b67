/*
 * Reads three values from the text that the build embeds and logs them whenever a CompileInfo is
 * constructed, which instance() does once, at its first call.
 */
#include "environment/settings/compile_info.h"

#include "core/logger/logger.h"
#include "core/text/string_utils.h"

namespace quintfell {

static std::string compileInfoValue(std::string_view text, std::string_view name) {
    if (text.empty())
        return concat("no data (", name, ")");
    // The first line with the name and a colon wins. For "Rev", "Rev: 47e6980" is cut at index 4
    // and trimmed to "47e6980".
    for (const std::string& line : StringUtils::splitMultiline(text))
        if (line.starts_with(concat(name, ":")))
            return std::string(StringUtils::trim(std::string_view(line).substr(name.size() + 1)));
    return concat(name, " not found");
}

const CompileInfo& CompileInfo::instance() {
    static const CompileInfo info(COMPILE_INFO_TEXT);
    return info;
}

CompileInfo::CompileInfo(std::string_view text)
    : revision(compileInfoValue(text, "Rev")),
      buildTime(compileInfoValue(text, "Build Time")),
      tag(compileInfoValue(text, "Tag")) {
    Logger::info("Tag: " + tag);
    Logger::info("Rev: " + revision);
    Logger::info("BuildTime: " + buildTime);
}

} // namespace quintfell
