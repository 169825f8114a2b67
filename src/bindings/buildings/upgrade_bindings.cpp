/*
 * Answers the upgrade window of the selected construction. A query first finds the construction,
 * then runs either a word of the window itself or a word about one stat line or one part of the
 * price, chosen by an index key. The level shown by the construction's level stat leads to the
 * upgrade step that holds the duration, the price and the required player level. There may be no
 * such step, so its users check for null.
 */
#include "bindings/buildings/building_bindings.h"
#include "bindings/query.h"
#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "core/text/string_utils.h"
#include "game/home/home_globals.h"
#include "game/home/upgrades_manager.h"
#include "ui/text/time_format.h"
#include "world/home/construction_descs.h"
#include "world/home/construction_widget.h"

namespace quintfell {

namespace {

// The format comes from the keys of the window's link. Null means that the key gave no format, and
// callers must check for it.
std::unique_ptr<ITimeFormat> upgradeTimeFormat(const Query& q) {
    return q.keys().getObject<ITimeFormat>("timeFormat");
}

// The lines that say what an upgrade brings

int statValue(const Query& q, std::string_view name) {
    return q.world().statsList().getRealValue(name);
}

void showStatTime(const UpgradeWindowStatDesc& line, Query& q) {
    const auto format = upgradeTimeFormat(q);
    format ? q.pushAndVote(format->format(statValue(q, line.statTime))) : q.vote(false);
}

// The value is pushed even if it is 0 or less, but the vote is then false: 5 gives 5 and true, 0
// gives 0 and false.
void showStatNext(const UpgradeWindowStatDesc& line, Query& q) {
    const int next = statValue(q, line.statNext);
    q.pushAndVote(next, next > 0);
}

// A change from 40 to 55 gives a delta of 15, which is pushed as text. A delta of 0 pushes nothing
// and votes false, so a line without a change can be hidden.
void showStatDelta(const UpgradeWindowStatDesc& line, Query& q) {
    const int delta = wrappedDifference(statValue(q, line.statNext), statValue(q, line.statCurrent));
    delta != 0 ? q.pushAndVote(StringUtils::deltaToString(delta)) : q.vote(false);
}

// The names must match those that windows use with "statIndex". "stat" pushes nothing: it votes on
// whether the line has the type in the key "statType", so a window can choose a layout for each
// type.
const std::vector<UIWord<const UpgradeWindowStatDesc*, Query>> UPGRADE_STAT_WORDS{
    {"stat", [](auto& line, Query& q) { q.vote(line.type == q.text("statType")); }},
    {"statText", [](auto& line, Query& q) { q.pushAndVote(line.label); }},
    {"statTime", showStatTime},
    {"statCurrent", [](auto& line, Query& q) { q.pushAndVote(statValue(q, line.statCurrent)); }},
    {"statNext", showStatNext},
    {"statDelta", showStatDelta},
};

// The parts of an upgrade's price

const std::vector<UIWord<const ItemUnit*, Query>> UPGRADE_PRICE_WORDS{
    {"price", [](auto&, Query& q) { q.vote(true); }},
    {"priceIcon40", [](auto& price, Query& q) { q.pushAndVote(price.desc().icon40); }},
    {"priceIcon56", [](auto& price, Query& q) { q.pushAndVote(price.desc().icon56); }},
    {"priceIcon80", [](auto& price, Query& q) { q.pushAndVote(price.desc().icon80); }},
    {"priceNum", [](auto& price, Query& q) { q.pushAndVote(price.num()); }},
};

// Runs the word for a line or a part of the price. Votes false if the entry is null or the word is unknown.
template <class Entry>
void answerOnEntry(const Entry* entry, const std::vector<UIWord<const Entry*, Query>>& words, std::string_view tag,
                   Query& q) {
    // A window may have more places than there are lines or price parts. The places left over get
    // a false vote without a warning.
    if (!entry)
        return q.vote(false);
    for (const auto& row : words)
        if (row.word == q.word())
            return row.run(*entry, q);
    Logger::warning(concat("[UILinkUpgradeWindow][", tag, "] unknown parameter: ", q.word()));
    q.vote(false);
}

// The window itself

const UpgradeWindowDesc& upgradeDesc(const ConstructionWidget& widget) {
    // Dereferences without a check. That holds for queries with a word, because
    // constructionToUpgrade() turns a construction without this description into null.
    return *widget.upgradeWindowDescOrNull();
}

int currentLevel(const ConstructionWidget& widget) {
    return upgradeDesc(widget).levelStat->realValue();
}

// Looks up the step by the construction's type and its current level, not the level it leads to.
// Null means that the manager has no step from here.
const UpgradeDesc* nextStep(const ConstructionWidget& widget, const Query& q) {
    return q.home().upgradesManager().findUpgrade(widget.source().type(), currentLevel(widget));
}

// Returns the selected construction, or null if it has no upgrade window. A link without a word only asks whether a
// construction is selected, so then the window doesn't matter.
ConstructionWidget* constructionToUpgrade(const Query& q) {
    ConstructionWidget* widget = ConstructionWidget::selectedOrNull(q.world());
    if (!widget || q.word().empty() || widget->upgradeWindowDescOrNull())
        return widget;
    Logger::warning("Upgrade window not configured");
    return nullptr;
}

// Runs as the link's "watch" handler but watches nothing. It reports a missing format here,
// because pushUpgradeDuration() stays silent without one.
void checkUpgradeKeys(Query& q) {
    if (q.word() == "duration" && !upgradeTimeFormat(q))
        q.warn("time format is missing");
}

// The title is that of the level to be reached: at level 3, the window shows the title for level
// 4.
void pushUpgradeTitle(ConstructionWidget& widget, Query& q) {
    q.push(upgradeDesc(widget).getTitle(wrappedSum(currentLevel(widget), 1)));
}

// False both for a missing step and for an instant upgrade with duration 0, so "hasDuration" can
// hide the time in both cases.
void voteOnDuration(ConstructionWidget& widget, Query& q) {
    const UpgradeDesc* step = nextStep(widget, q);
    q.vote(step && step->duration > 0);
}

void pushUpgradeDuration(ConstructionWidget& widget, Query& q) {
    const UpgradeDesc* step = nextStep(widget, q);
    if (const auto format = upgradeTimeFormat(q); format && step)
        q.push(format->format(step->duration));
}

void pushLevelRequired(ConstructionWidget& widget, Query& q) {
    if (const UpgradeDesc* step = nextStep(widget, q))
        q.push(step->playerLevelToUnlock);
}

// A construction's animation may be a skeleton or a composite. Each of the two words votes false
// if its id is empty, which lets a window place both elements and show the one that applies.
void showAnimationIfAny(const std::string& id, Query& q) {
    id.empty() ? q.vote(false) : q.pushAndVote(id);
}

// "statIndex" goes before "priceIndex", and a missing key counts as -1. With statIndex=0 and
// priceIndex=1, the word is looked up among the stat words, so "priceNum" would get a warning and
// a false vote. Without either index, the word is unknown to the window.
void answerOnLineOrPrice(ConstructionWidget& widget, Query& q) {
    const UpgradeDesc* step = nextStep(widget, q);
    if (const int line = q.integer("statIndex", -1); line >= 0)
        answerOnEntry(entry(upgradeDesc(widget).stats, line), UPGRADE_STAT_WORDS, "processStat", q);
    else if (const int part = q.integer("priceIndex", -1); part >= 0)
        answerOnEntry(step ? entry(step->price, part) : nullptr, UPGRADE_PRICE_WORDS, "processPrice", q);
    else
        q.warnUnknownWord();
}

// Returns the words of the window itself, followed by those of its lines and its price.
auto upgradeWords(std::vector<UIWord<ConstructionWidget*, Query>> words) {
    // Both loops register the same handler, since the index key and not the word decides which
    // table is searched. This runs while UILinkUpgradeWindow is initialized, so the two tables
    // must stay above it in this file.
    for (const auto& row : UPGRADE_STAT_WORDS)
        words.push_back({row.word, answerOnLineOrPrice});
    for (const auto& row : UPGRADE_PRICE_WORDS)
        words.push_back({row.word, answerOnLineOrPrice});
    return words;
}

// Words outside the table also go to answerOnLineOrPrice(), so that its warning can say whether a
// stat line or a price was asked for.
const LinkType<ConstructionWidget*, Query> UILinkUpgradeWindow{
    .name = "link/upgradewindow",
    .logName = "UILinkUpgradeWindow",
    .watch = checkUpgradeKeys,
    .subject = constructionToUpgrade,
    .words = upgradeWords({
        {"title", pushUpgradeTitle},
        {"isUpgradeEnabled", [](auto& widget, Query& q) { q.vote(widget.source().isUpgradeEnabled()); }},
        {"hasDuration", voteOnDuration},
        {"duration", pushUpgradeDuration},
        {"description", [](auto& widget, Query& q) { q.push(upgradeDesc(widget).description); }},
        {"playerLevelRequired", pushLevelRequired},
        {"spineAnimation",
         [](auto& widget, Query& q) { showAnimationIfAny(widget.normalAnimation().skeletonOrNull(), q); }},
        {"compositeAnimation",
         [](auto& widget, Query& q) { showAnimationIfAny(widget.normalAnimation().compositeOrNull(), q); }},
    }),
    .answer = answerOnLineOrPrice,
};

} // namespace

void registerUpgradeBindings(TypeFactory& factory) {
    registerTables(factory, UILinkUpgradeWindow);
}

} // namespace quintfell
