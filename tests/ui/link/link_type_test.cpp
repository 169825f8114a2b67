/*
 * Defines one link type and one action type over a shared list of numbers and uses them to check
 * the machinery behind both. A link looks up its entry by index, then votes on visibility and
 * availability or pushes data to its control; an action looks up its entry in the same way and
 * appends to the list. After a change to the list, shelfChanged must be dispatched and frames()
 * run before a control shows it.
 */
#include "tests/support/ui_stage.h"
#include "ui/action/action_type.h"
#include "ui/link/link_type.h"

namespace quintfell {

namespace {

// Shared by the link, the action and the tests, so the fixture refills it before each test.
std::vector<int> shelf;
Signal shelfChanged;

// Because it asks through a ContextQuery, this link needs a game. Without a parameter it votes on
// whether the entry exists, not on the first word. If the entry is missing, isEven casts no vote.
const LinkType<const int*, ContextQuery> UILinkShelf{
    .name = "link/shelf",
    .logName = "UILinkShelf",
    .watch = [](ContextQuery& q) { q.watch(shelfChanged); },
    .subject = [](const ContextQuery& q) { return entry(shelf, q.integer("index")); },
    .words{
        {"isEven", [](auto& number, ContextQuery& q) { q.vote(number % 2 == 0); }},
        {"place", [](auto& number, ContextQuery& q) { q.push(UIPosition{.x = number}); }},
    },
};

// The doubled value is computed before push_back starts, so it does not matter that number refers
// to an element of the list that is growing. Plain UIQuery lets the action run without a game.
const ActionType<const int*> ShelfAction{
    .name = "action/shelf",
    .logName = "ShelfAction",
    .subject = [](const UIQuery& q) { return entry(shelf, q.integer("index")); },
    .missing = [](const UIQuery& q) { q.warn("nothing there"); },
    .words{
        {"double", [](auto& number, const UIQuery&) { shelf.push_back(2 * number); }},
    },
};

class LinkTypeTest : public UIStage {
protected:
    LinkTypeTest() {
        [[maybe_unused]] static const bool once =
            (registerTables(TypeFactory::instance(), UILinkShelf, ShelfAction), true);
        shelf = {2, 3};
    }

    UIControlBase& control(std::string_view keys) {
        return *controlsOf(open(concat("elements: [{type: ui/node, ", keys, "}]")))[0];
    }
};

} // namespace

TEST_F(LinkTypeTest, VotesDecideByPriority) {
    // With {2, 3} on the shelf, index 2 has no entry, so showIfTrue hides the control. At index 1
    // the 3 is odd, so hideIfTrue votes show and overrides visible: false; index -1 casts no vote
    // and leaves that key in force. On a tie hide and disable win, unless the priority keys say
    // otherwise.
    const struct {
        std::string_view keys;
        bool visible;
        bool enabled;
    } cases[] = {
        {"links: [{type: link/shelf, index: 2, showIfTrue: true}]", false, true},
        {"links: [{type: link/shelf, index: 1, disableIfTrue: true}]", true, false},
        {"visible: false, links: [{type: link/shelf, index: -1, parameter: isEven, hideIfTrue: true}]", false, true},
        {"visible: false, links: [{type: link/shelf, index: 1, parameter: isEven, hideIfTrue: true}]", true, true},
        {"links: [{type: link/shelf, showIfTrue: true, hideIfTrue: true, enableIfTrue: true, disableIfTrue: true}]",
         false, false},
        {"visibilityPriority: show, availabilityPriority: enable, "
         "links: [{type: link/shelf, showIfTrue: true, hideIfTrue: true, enableIfTrue: true, disableIfTrue: true}]",
         true, true},
    };
    for (const auto& [keys, visible, enabled] : cases) {
        const UIControlBase& made = control(keys);
        EXPECT_EQ(made.visible(), visible) << keys;
        EXPECT_EQ(made.enabled(), enabled) << keys;
    }
    EXPECT_TRUE(complaints().empty());
}

TEST_F(LinkTypeTest, AChangeArrivesWithTheFrameUnlessTheParentIsHidden) {
    const auto controls = controlsOf(open(
        "elements: [{type: ui/node, elements: [{type: ui/node, links: [{type: link/shelf, parameter: place}]}]}]"));
    shelf[0] = 8;
    shelfChanged.dispatch();
    // The dispatch alone moves nothing; the new value waits for the frame.
    EXPECT_EQ(controls[1]->node().x(), 2);
    frames();
    EXPECT_EQ(controls[1]->node().x(), 8);

    controls[0]->hide();
    shelf[0] = 9;
    shelfChanged.dispatch();
    frames();
    EXPECT_EQ(controls[1]->node().x(), 8);
    // Showing the parent catches up on the missed change at once, without a frame.
    controls[0]->show();
    EXPECT_EQ(controls[1]->node().x(), 9);
}

TEST_F(LinkTypeTest, ATaggedControlWritesDownWhatItsLinksDoToIt) {
    const std::string_view links =
        "links: [{type: link/shelf, parameter: place}, {type: link/shelf, hideIfTrue: true}]";
    // Both controls behave alike, but the untagged one must leave no line, hence a count of 1. The
    // line reports one push, the position, and the vote that hid the control.
    control(concat("debugTag: lamp, ", links));
    control(links);
    EXPECT_EQ(std::ranges::count(log.take(), "T lamp visible=false enabled=true data=1"), 1);
}

TEST_F(LinkTypeTest, MistakesOfALayoutAreLogged) {
    // An entry without a type is reported and skipped, and the link beside it still works.
    control("links: [{type: link/shelf, parameter: odd}, {index: 1}]");
    UIAction::executeActions(UIAction::createList(
        Archive(readYaml("do: [{type: action/shelf}, {type: action/shelf, action: double, index: 5}]")), "do"));
    withoutGame();
    control("links: [{type: link/shelf, hideIfTrue: true}]");
    EXPECT_EQ(complaints(),
              (std::vector<std::string>{"E [UILink][createList] failed to parse link:{\n \"index\": 1\n}",
                                        "W [UILinkShelf] unknown parameter: odd",
                                        "W [ShelfAction] unknown action: none", "W [ShelfAction] nothing there",
                                        "E [UILinkShelf] needs a game, and this screen has none"}));
}

TEST_F(LinkTypeTest, ItsWordsAreKnownToWhoeverChecksContent) {
    const auto& [key, words] = debug_typeWords().at("link/shelf");
    EXPECT_EQ(key, "parameter");
    EXPECT_EQ(words, (std::vector<std::string_view>{"isEven", "place"}));
}

// Opening appends 2*2=4. The second action's link needs an entry at index 2, which was missing
// when the list of actions was judged, so the 4 just added does not enable it. The back button
// then appends 3*2=6.
TEST_F(LinkTypeTest, AWindowRunsItsActionsAndIsClosedByItsLinks) {
    const Ref<UIWindow> window = open(R"(
        links: [{type: link/shelf, index: 1, showIfTrue: true}]
        actionsOnOpen:
          - {type: action/shelf, action: double}
          - {type: action/shelf, action: double, links: [{type: link/shelf, index: 2, enableIfTrue: true}]}
        backButtonActions: [{type: action/shelf, action: double, index: 1}]
        actionsOnClose: [{type: action/shelf, action: double}])");
    EXPECT_EQ(windows->handleBackButton(), BackButtonResult::CUSTOM);
    EXPECT_EQ(shelf, (std::vector{2, 3, 4, 6}));

    // Index 1 is now empty, so the window's own link votes hide, which closes the window. Its
    // closing action doubles the 5, and the reference to the window turns false.
    shelf = {5};
    shelfChanged.dispatch();
    frames();
    EXPECT_FALSE(window);
    EXPECT_EQ(shelf, (std::vector{5, 10}));
    EXPECT_EQ(windows->handleBackButton(), BackButtonResult::INACTIVE);
}

} // namespace quintfell
