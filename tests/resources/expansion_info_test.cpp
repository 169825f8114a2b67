/*
 * Checks how the description of the expansion archive is read: lines with a label and a number,
 * from which ExpansionInfo takes the version code and the size of the main package. Each value is
 * logged, and one that is missing becomes 0 and is also reported as an error.
 */
#include "core/reports/error_handler.h"
#include "resources/expansion_info.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ExpansionInfo, ReadsTheDescriptionOfTheArchive) {
    // Spaces around a value and Windows line ends are dropped, and the log keeps the leading zeros
    // that the number loses. A label must begin its line, so the second case has no version code.
    const struct {
        const char* description;
        std::int32_t versionCode, size;
        std::vector<std::string> texts, errors;
    } cases[] = {
        {"#made by hand\r\nMain package size:  12 \r\nVersion code: 0000420\r\n", 420, 12, {"0000420", "12"}, {}},
        {"Main package size: 12\n Version code: 1",
         0,
         12,
         {"Version code not found", "12"},
         {"can not get Version code for expansion package."}},
        {"",
         0,
         0,
         {"no data (Version code)", "no data (Main package size)"},
         {"no data found to get Version code for expansion package.",
          "no data found to get Main package size for expansion package."}},
    };
    for (const auto& [description, versionCode, size, texts, errors] : cases) {
        std::vector<std::string> reported;
        ErrorHandler::setupErrorHandler([&](const ErrorHandler::Report& report) { reported.push_back(report.text); });
        Log log;
        const ExpansionInfo info(description);
        EXPECT_EQ(info.versionCode(), versionCode);
        EXPECT_EQ(info.mainPackageSize(), size);
        EXPECT_THAT(log.take(), ElementsAre("I [ExpansionInfo] Version code: " + texts[0],
                                            "I [ExpansionInfo] Main package size: " + texts[1]));
        ASSERT_EQ(reported.size(), errors.size());
        for (std::size_t i = 0; i < errors.size(); ++i)
            EXPECT_THAT(reported[i], HasSubstr("\nExpansionInfo : " + errors[i] + "\n"));
        // The handler refers to this round's list of reports, which is about to be destroyed.
        ErrorHandler::setupErrorHandler(nullptr);
    }
}

TEST(ExpansionInfo, TheCompiledInDescriptionNamesAVersion) {
    EXPECT_GT(ExpansionInfo::instance().versionCode(), 0);
}

} // namespace quintfell
