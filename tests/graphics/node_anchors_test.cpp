/*
 * Checks a register that finds nodes by name and tells subscribers when the first node of a name
 * changes. A node has one name at a time, and later nodes of the same name queue behind the first.
 * A NodeAnchorsGroup remembers its nodes and names by itself and passes them to the register while
 * it is active. The fixture notes what was told, and take() empties the notes.
 */
#include "graphics/node_anchors.h"

#include <gmock/gmock.h>

#include <optional>

namespace quintfell {

using testing::ElementsAre;
using testing::IsEmpty;

class NodeAnchorsTest : public testing::Test {
protected:
    std::vector<std::string> take() { return std::exchange(told, {}); }

    std::vector<std::string> told;
    DisplayNode a;
    DisplayNode b;
    NodeAnchors anchors;
    Subscription x = anchors.subscribe("x", [this] { told.push_back("x"); });
    Subscription y = anchors.subscribe("y", [this] { told.push_back("y"); });
};

TEST_F(NodeAnchorsTest, TellsWhenTheFirstNodeOfANameChanges) {
    anchors.update(a, "x");
    EXPECT_THAT(take(), ElementsAre("x"));
    anchors.update(b, "x");
    anchors.update(b, "x");
    EXPECT_THAT(take(), IsEmpty());
    EXPECT_THAT(anchors.allByName("x"), ElementsAre(&a, &b));

    // A new name moves the node: b becomes the first x and a the first y, so both names are told.
    anchors.update(a, "y");
    EXPECT_THAT(take(), ElementsAre("x", "y"));
    EXPECT_EQ(anchors.findFirst("x"), &b);
    EXPECT_FALSE(anchors.contains("x", a));
    EXPECT_TRUE(anchors.contains("y", a));

    anchors.remove(b);
    anchors.remove(b);
    EXPECT_THAT(take(), ElementsAre("x"));
    EXPECT_EQ(anchors.findFirst("x"), nullptr);
}

TEST_F(NodeAnchorsTest, ANodeThatEndedIsNotFound) {
    std::optional<DisplayNode> ending(std::in_place);
    anchors.update(*ending, "x");
    anchors.update(b, "x");
    ending.reset();
    EXPECT_EQ(anchors.findFirst("x"), &b);

    DisplayNode& another = ending.emplace(); // has the address of the destroyed node
    EXPECT_FALSE(anchors.contains("x", another));
    anchors.update(another, "x");
    EXPECT_THAT(anchors.allByName("x"), ElementsAre(&b, &another));
}

TEST_F(NodeAnchorsTest, AGroupPublishesOnlyWhileActive) {
    NodeAnchorsGroup group(anchors);
    group.update(a, "x");
    EXPECT_EQ(anchors.findFirst("x"), nullptr);
    group.activate();
    EXPECT_EQ(anchors.findFirst("x"), &a);
    // Renaming in an active group reaches the register at once, which tells x and y. The other two
    // notes come from activate() and deactivate().
    group.update(a, "y");
    group.deactivate();
    EXPECT_EQ(anchors.findFirst("y"), nullptr);
    EXPECT_THAT(take(), ElementsAre("x", "x", "y", "y"));
    group.activate();
    EXPECT_EQ(anchors.findFirst("y"), &a);
}

TEST_F(NodeAnchorsTest, ANodeThatLeavesItsGroupWhileThatIsSwitchedIsNotFound) {
    NodeAnchorsGroup group(anchors);
    group.update(a, "first");
    // Runs in the middle of the switch, when a appears or is withdrawn, and takes b out of the
    // group that is just being gone through. The switch must then neither publish b nor leave it
    // behind in the register.
    const Subscription removing = anchors.subscribe("first", [&] { group.remove(b); });
    for (const auto toggle : {&NodeAnchorsGroup::activate, &NodeAnchorsGroup::deactivate}) {
        group.update(b, "y");
        (group.*toggle)();
        EXPECT_EQ(anchors.findFirst("y"), nullptr);
    }
}

} // namespace quintfell
