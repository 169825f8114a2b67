// The commands of the test bench that show sectors. Their first argument says what to do.
#include "app/tools/test_bench.h"
#include "app/tools/test_sectors.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"

#include <algorithm>
#include <functional>
#include <initializer_list>

namespace quintfell {

// These patterns are constants because two places show them: the usage of the whole command, and
// the function behind its init or add.
static constexpr std::string_view SECTOR_INIT = "sector init <res> <centerDx> <centerDy>";
static constexpr std::string_view SECTOR_ADD =
    "sector2 add <res> <centerDx> <centerDy> angle1 <degrees> angle2 <degrees>";
static constexpr std::string_view PROGRESS_SECTOR_INIT =
    "progressSector init <res> <centerDx> <centerDy> <anglestart> <angleend>";

static void tellSectorUsage(std::string_view pattern) {
    Logger::info(concat("Usage: { ", pattern, " }"));
}

namespace {

// One row of a command's table. run is called only if isPossible is true, so an action may use an
// object without a check when its row carries the matching condition. Rows that need nothing leave
// the flag out.
struct SubCommand {
    std::string_view word;
    std::function<void()> run;
    bool isPossible = true;
};

} // namespace

// Runs the row whose word equals the first argument, and shows the pattern if there is none. A
// known word that isn't possible now does nothing, except that "start" asks for init. The table
// lives only for the duration of the call, so no row may be kept.
static void runSubCommand(CommandArguments args, std::string_view pattern, std::initializer_list<SubCommand> table) {
    const SubCommand* row = std::ranges::find(table, args.text(0), &SubCommand::word);
    if (row == table.end())
        tellSectorUsage(pattern);
    else if (row->isPossible)
        row->run();
    else if (row->word == "start")
        Logger::info("Use init before");
}

// Reads arguments 1 to 3, which follow the subcommand's word and mean the same for each command
// that makes a sector.
static ValueMap describeSector(CommandArguments args) {
    return {{"frame", args.text(1)}, {"centerDx", args.number(2)}, {"centerDy", args.number(3)}};
}

void TestBench::sector(CommandArguments args) {
    // Every row that dereferences m_testSector carries this flag. "erase" can do without it,
    // because resetting an empty pointer has no effect.
    const bool exists = m_testSector != nullptr;
    runSubCommand(args, concat(SECTOR_INIT, "|start|stop|erase|delay <frames>|step <degrees>|angle <degrees>"),
                  {
                      {"init", [&] { initSector(args); }},
                      {"start", [&] { m_testSector->start(); }, exists},
                      {"stop", [&] { m_testSector->stop(); }, exists},
                      {"erase", [&] { m_testSector.reset(); }},
                      {"delay", [&] { m_testSector->setDelay(args.integer(1, 10)); }, exists},
                      {"step", [&] { m_testSector->setStep(toInt32(args.number(1, 1))); }, exists},
                      {"angle", [&] { m_testSector->setStartAngle(args.number(1)); }, exists},
                  });
}

void TestBench::initSector(CommandArguments args) {
    // Happens before the check, so an init with the wrong number of arguments also removes the
    // current sector.
    m_testSector.reset();
    if (args.size() != 4)
        return tellSectorUsage(SECTOR_INIT);
    m_testSector = std::make_unique<TestSector>(Archive(describeSector(args)));
    show(m_testSector->node(), TEST_PLACE);
}

void TestBench::sector2(CommandArguments args) {
    // pop_back() and back() are undefined on an empty vector, so both rows that use them depend on
    // this.
    const bool exists = !m_sectors.empty();
    runSubCommand(
        args,
        concat(SECTOR_ADD, "|erase (remove last added sector)|angles <angle1> <angle2> ( modified last added sector) "),
        {
            {"add", [&] { addSector(args); }},
            {"erase", [&] { m_sectors.pop_back(); }, exists},
            {"angles", [&] { m_sectors.back()->setSector(args.number(1), args.number(2)); }, exists},
        });
}

void TestBench::addSector(CommandArguments args) {
    if (args.size() < 4 || args.size() > 6)
        return tellSectorUsage(SECTOR_ADD);
    // The sector itself is on the heap, so this reference and the node on the canvas stay valid
    // when the vector grows.
    Sector& sector = *m_sectors.emplace_back(std::make_unique<Sector>());
    sector.serialize(Archive(describeSector(args)));
    // The second angle is 45 if it is left out.
    sector.setSector(args.number(4), args.number(5, 45));
    // This is 50 to the right of TEST_PLACE, so it doesn't lie exactly over the sector of the
    // other command.
    show(sector.node(), {650, 100});
}

void TestBench::progressSector(CommandArguments args) {
    const bool exists = m_testProgressSector != nullptr;
    // Without the stop, the next step that is due would move the progress on from the chosen
    // value.
    const auto holdAtValue = [&] {
        m_testProgressSector->stop();
        m_testProgressSector->setProgress(args.number(1));
    };
    runSubCommand(args, concat(PROGRESS_SECTOR_INIT, "|start|stop|value <progress>|erase"),
                  {
                      {"init", [&] { initProgressSector(args); }},
                      {"start", [&] { m_testProgressSector->start(); }, exists},
                      {"stop", [&] { m_testProgressSector->stop(); }, exists},
                      {"value", holdAtValue, exists},
                      {"erase", [&] { m_testProgressSector.reset(); }},
                  });
}

void TestBench::initProgressSector(CommandArguments args) {
    // As in initSector(), the old one goes even if the arguments turn out to be wrong.
    m_testProgressSector.reset();
    if (args.size() != 6)
        return tellSectorUsage(PROGRESS_SECTOR_INIT);
    // Adds the two angles to the fields that the sector commands share.
    ValueMap description = describeSector(args);
    description.set("anglestart", args.number(4));
    description.set("angleend", args.number(5));
    m_testProgressSector = std::make_unique<TestProgressSector>(std::move(description));
    show(m_testProgressSector->node(), TEST_PLACE);
}

} // namespace quintfell
