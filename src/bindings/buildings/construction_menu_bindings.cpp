/*
 * Answers the context menu of the selected construction and runs its buttons. Links for the menu,
 * its stat lines and its buttons go through one lookup, which yields a construction only if it has
 * a menu description. The action takes the selected construction even without a menu, finds the
 * button by the same index as the link, and guards it against running inside itself.
 */
#include "bindings/buildings/building_bindings.h"
#include "bindings/query.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "game/home/home_globals.h"
#include "world/home/construction_widget.h"

#include <set>
#include <utility>

namespace quintfell {

namespace {

ConstructionWidget* selectedConstruction(const Query& q) {
    return ConstructionWidget::selectedOrNull(q.world());
}

// Null both when nothing is selected and when the selected construction has no menu. Callers that
// get a widget may therefore dereference contextMenuDescOrNull() without another check.
ConstructionWidget* constructionWithMenu(const Query& q) {
    ConstructionWidget* widget = selectedConstruction(q);
    return widget && widget->contextMenuDescOrNull() ? widget : nullptr;
}

void watchConstructionMenu(Query& q) {
    q.watch(q.home().selectedConstructionChanged(), q.home().materials().changed());
}

// Having no selection is a normal state and stays silent. The warning is for a construction that
// is selected but has no menu description.
void warnOfMissingMenu(Query& q) {
    if (selectedConstruction(q))
        Logger::warning("Upgrade menu not configured");
}

const LinkType<ConstructionWidget*, Query> UILinkConstructionMenu{
    .name = "link/constructionmenu",
    .logName = "UILinkConstraction",
    .watch = watchConstructionMenu,
    .subject = constructionWithMenu,
    .missing = warnOfMissingMenu,
    .words{
        {"title", [](auto& widget, Query& q) { q.push(widget.contextMenuDescOrNull()->title); }},
        {"hasUpgrades", [](auto& widget, Query& q) { q.vote(widget.source().hasUpgrades()); }},
        {"isUpgradeEnabled", [](auto& widget, Query& q) { q.vote(widget.source().isUpgradeEnabled()); }},
        {"hasActiveProcess", [](auto& widget, Query& q) { q.vote(widget.source().hasActiveProcess()); }},
        {"isUpgrading", [](auto& widget, Query& q) { q.vote(widget.source().isUpgrading()); }},
        {"isEnoughMaterials", [](auto& widget, Query& q) { q.vote(widget.isLocalEnoughMaterialsForUpgrade()); }},
    },
};

// The line belongs to the description, not to the widget, so the pointer is good for the current
// query and shouldn't be kept.
const ContextMenuStatDesc* menuLine(const Query& q) {
    const ConstructionWidget* widget = constructionWithMenu(q);
    return widget ? entry(widget->contextMenuDescOrNull()->stats, q.integer("index")) : nullptr;
}

// The type of the line decides which of its fields count: "gamestat" reads stat, while
// "gamestat/gamestat" reads stat1 and stat2. With values 3 and 10, the second form pushes the text
// "3/10".
void pushMenuValue(const ContextMenuStatDesc& line, Query& q) {
    const GameStatsList& stats = q.world().statsList();
    if (line.type == "gamestat")
        q.push(stats.getRealValue(line.stat));
    else if (line.type == "gamestat/gamestat")
        q.push(concat(stats.getRealValue(line.stat1), "/", stats.getRealValue(line.stat2)));
    else
        q.warn("unknown stat type: " + line.type);
}

const LinkType<const ContextMenuStatDesc*, Query> UILinkConstructionMenuStat{
    .name = "link/constructionmenustat",
    .logName = "UILinkConstructionMenuStat",
    .watch = [](Query& q) { q.watch(q.home().selectedConstructionChanged()); },
    .subject = menuLine,
    .words{
        {"label", [](auto& line, Query& q) { q.push(line.label); }},
        {"value", pushMenuValue},
    },
};

// Takes the index as an argument because its callers read it differently: the link has no default,
// while the action passes -1 for a missing key.
const ConstructionMenuButtonDesc* menuButton(const Query& q, int index) {
    const ConstructionWidget* widget = constructionWithMenu(q);
    return widget ? entry(widget->contextMenuDescOrNull()->buttons, index) : nullptr;
}

void refuseButtonWord(const ConstructionMenuButtonDesc&, Query& q) {
    Logger::error(concat("[UILinkConstructionMenuButton] unknown parameter ", q.word()));
}

// Both words push and vote in one step, so a window can use the same word to fill an element and
// to decide whether to show it.
const LinkType<const ConstructionMenuButtonDesc*, Query> UILinkConstructionMenuButton{
    .name = "link/constructionmenubutton",
    .logName = "UILinkConstructionMenuButton",
    .watch = watchConstructionMenu,
    .subject = [](const Query& q) { return menuButton(q, q.integer("index")); },
    .words{
        {"text", [](auto& button, Query& q) { q.pushAndVote(button.text); }},
        {"icon", [](auto& button, Query& q) { q.pushAndVote(button.icon); }},
    },
    .answer = refuseButtonWord,
};

// Marks a button as running while its actions run. Without the mark, an action that runs the same button would never
// end. The destructor removes the mark, because an action may throw.
class RunningButton {
public:
    // The set refuses a pair that it already holds, and the second part of the result tells
    // whether this object added the mark.
    RunningButton(std::int32_t widgetId, int index) : m_mark(marks().emplace(widgetId, index)) {}
    // A copy would erase the same mark a second time, through an iterator that is no longer valid.
    RunningButton(const RunningButton&) = delete;
    RunningButton& operator=(const RunningButton&) = delete;
    ~RunningButton() {
        // Only the object that added the mark removes it. If button 2 of widget 7 runs itself, the
        // inner object finds the mark, adds nothing and must leave the outer one's mark in place.
        if (m_mark.second)
            marks().erase(m_mark.first);
    }

    bool isNew() const { return m_mark.second; }

private:
    using Marks = std::set<std::pair<std::int32_t, int>>;

    // One set serves every construction, so the key holds the widget's id as well as the button's
    // index. Iterators of a set stay valid while other marks come and go, which lets nested runs
    // of different buttons each keep theirs.
    static Marks& marks() {
        static Marks marks;
        return marks;
    }

    std::pair<Marks::iterator, bool> m_mark;
};

// Runs a copy of the button's actions, because one of them may cause a reload of the style that owns them.
void runMenuButton(ConstructionWidget& widget, const Query& q) {
    const int index = q.integer("index", -1);
    const ConstructionMenuButtonDesc* button = menuButton(q, index);
    if (!button)
        return Logger::error(concat("[ConstructionAction] no button desc found: index=", index));
    // This needs a name: an unnamed object would be destroyed at the end of the line, and the mark
    // would be gone before the actions run.
    const RunningButton running(widget.id(), index);
    if (!running.isNew())
        return Logger::error(concat("[ConstructionAction] button is running already: index=", index));
    UIAction::executeActions(UIActions(button->actions));
}

// The subject is the selected construction with or without a menu, so "upgrade" doesn't depend on
// a menu description. For "button", a missing menu shows up as a missing button.
const ActionType<ConstructionWidget*, Query> ConstructionAction{
    .name = "action/construction",
    .logName = "ConstructionAction",
    .subject = selectedConstruction,
    .missing = [](const Query& q) { q.warn("selected construction not found"); },
    .words{
        {"button", runMenuButton},
        {"upgrade", [](auto& widget, const Query&) { widget.source().upgrade(); }},
    },
};

} // namespace

void registerConstructionMenuBindings(TypeFactory& factory) {
    registerTables(factory, UILinkConstructionMenu, UILinkConstructionMenuStat, UILinkConstructionMenuButton,
                   ConstructionAction);
}

} // namespace quintfell
