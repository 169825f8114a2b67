// Links and actions for the windows of movies and hints.
#include "bindings/common/common_bindings.h"
#include "bindings/query.h"
#include "world/hint/hint_elements.h"
#include "world/hint/hint_script.h"
#include "world/hint/hints_manager.h"
#include "world/hint/hints_view.h"
#include "world/movie/movie_screen.h"
#include "world/view.h"

namespace quintfell {
namespace {

// The words read the movie through the view, and statusChanged is the single signal watched. A
// value that changes without that signal would stay stale on the screen.
const LinkType<void, Query> UILinkMovie{
    .name = "link/movie",
    .logName = "UILinkMovie",
    .watch = [](Query& q) { q.watch(q.view().movie().statusChanged()); },
    .words{
        {"isIdle", [](Query& q) { q.vote(q.view().movie().isIdle()); }},
        {"isOnPause", [](Query& q) { q.vote(q.view().movie().isOnPause()); }},
        {"subtitle", [](Query& q) { q.push(q.view().movie().subtitleId()); }},
        {"prevSubtitle", [](Query& q) { q.push(q.view().movie().prevSubtitleId()); }},
    },
};

const ActionType<void, Query> MovieAction{
    .name = "action/movie",
    .logName = "MovieAction",
    .words{
        {"resume", [](const Query& q) { q.view().movie().resume(); }},
    },
};

// The watched signal belongs to the hints view, not to the active script, so this link also works
// while no script is active.
const LinkType<void, Query> UILinkHint{
    .name = "link/hint",
    .logName = "UILinkHint",
    .watch = [](Query& q) { q.watch(q.world().hints().view().dialogUpdated()); },
    .words{
        {"dialogPhrase", [](Query& q) { q.push(q.world().hints().view().dialogPhraseId()); }},
    },
};

// Either step can end in nullptr: no script is active, or the active script has no element at the
// moment. The result doesn't tell which, so warnOfNoHint has to look again.
IHintElement* shownHintElement(const Query& q) {
    const HintScript* script = q.world().hints().activeOrNull();
    return script ? script->activeElementOrNull() : nullptr;
}

// Asks for the script alone: if there is one, it must have been the element that was absent.
void warnOfNoHint(const Query& q) {
    q.warn(q.world().hints().activeOrNull() ? "no active element found" : "no active script found");
}

// The active element can be of another kind than a dialog, hence the dynamic_cast. Such an element
// is left untouched and only a warning is logged.
void showNextPhrase(IHintElement& element, const Query& q) {
    if (auto* dialog = dynamic_cast<HintDialogElement*>(&element))
        dialog->next(q.world().hints());
    else
        q.warn("active element type mismatch");
}

// The subject reaches the word as a reference, so showNextPhrase needs no null check of its own.
const ActionType<IHintElement*, Query> HintAction{
    .name = "action/hint",
    .logName = "HintAction",
    .subject = shownHintElement,
    .missing = warnOfNoHint,
    .words{
        {"dialogNext", showNextPhrase},
    },
};

} // namespace

// The hint elements go into the same factory as the links and actions of the tutorial.
void registerTutorialBindings(TypeFactory& factory) {
    registerTables(factory, UILinkMovie, MovieAction, UILinkHint, HintAction);
    HintElementTypes::registerTypes(factory);
}

} // namespace quintfell
