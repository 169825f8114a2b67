/*
 * Writes diagnostic reports to the log for console commands. The first argument of a report picks
 * a row of a constant table, whose function returns the whole text, and the writer logs that text
 * in one call. Rows that depend on the world are marked, so that the writer can hold them back
 * while there is none.
 */
#include "app/tools/toolbox_reports.h"

#include "core/scripts/executor.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "resources/res_pack_manager.h"
#include "world/world.h"

#include <algorithm>

namespace quintfell {

static std::string reportExecutors(CommandArguments) {
    std::vector<std::string> reports;
    for (const Executor* executor : Executor::debug_executors())
        reports.push_back(executor->debug_report());
    return joined(reports, "\n");
}

// Returns both headings without entries, because nodes hold texture pages and don't know the resources. The report
// "activeResLinks" lists the resources in use.
static std::string debug_displayTreeResLinksReport(CommandArguments) {
    return "Display Objects with res links on display tree:\nDisplay Objects without res links on display tree:";
}

namespace {

struct ReportKind {
    std::string_view name;
    std::string (*collect)(CommandArguments);
    // Set for a row that must not run without a world, such as "juggler", which dereferences
    // World::current().
    bool needsWorld = false;
};

constexpr ReportKind REPORT_KINDS[]{
    {"executors", reportExecutors},
    {"respackinfo", [](CommandArguments) { return ResPackManager::debug_packsInfoReport(); }},
    {"respacklist",
     [](CommandArguments args) { return ResPackManager::debug_packContentListReport(args.text(1, "?")); }},
    {"fullrespackslist", [](CommandArguments) { return ResPackManager::debug_reportPacksContentList(); }},
    {"activeResLinks", [](CommandArguments) { return ResPackManager::debug_activeResHandlersReport(); }},
    {"resLinksTree", debug_displayTreeResLinksReport, true},
    {"juggler", [](CommandArguments) { return World::current()->juggler().debug_report(); }, true},
};

} // namespace

void writeReport(CommandArguments args) {
    const ReportKind* kind = std::ranges::find(REPORT_KINDS, args.text(0), &ReportKind::name);
    if (kind == std::end(REPORT_KINDS))
        return args.usage("{executors|respackinfo|respacklist|fullrespackslist}");
    // Without a world, the row's function isn't called: "report juggler" then logs the message,
    // followed by an empty line.
    const bool lacksWorld = kind->needsWorld && !World::current();
    if (lacksWorld)
        Logger::custom1("World is not instantiated");
    Logger::custom1(lacksWorld ? "" : kind->collect(args));
}

void writeLastMessages(CommandArguments args) {
    if (args.empty())
        return args.usage("numLines ");
    const int count = args.count(0, 16);
    // Fetched before the heading is logged, so that the heading can't be one of the lines it
    // announces.
    const std::vector<std::string> lines = Logger::getLastMessages(count);
    Logger::info(concat("Last ", count, " lines:"));
    for (const std::string& line : lines)
        Logger::showCopy(line);
}

} // namespace quintfell
