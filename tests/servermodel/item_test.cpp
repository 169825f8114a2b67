/*
 * Checks how an Item reads its own numbers and how its ItemDescriptor supplies the rest. A
 * descriptor holds constants, called customs, and choosers, which pick a value by the state of the
 * item, by predicates and by a seed. The fixture hands one shared descriptor to its items, so a
 * call of describe also changes what items made earlier answer.
 */
#include "servermodel/item.h"
#include "tests/support/log.h"
#include "tests/support/test_items.h"

#include <gtest/gtest.h>

namespace quintfell {
namespace {

using Lines = std::vector<std::string>;

class ItemTest : public testing::Test {
protected:
    Item item(std::string_view yaml) { return {home.location, testMessage<MsgItems::Item>(yaml), descriptor}; }
    void describe(std::string_view yaml) { descriptor->update(testMessage<MsgItemsDesc::ClientItemDescriptor>(yaml)); }

    Log log;
    TestHome home;
    std::shared_ptr<ItemDescriptor> descriptor = std::make_shared<ItemDescriptor>();
};

// Plain num and flag fall back to 0 and false, while the long readers keep a missing value apart
// from a stored 0. Names belong to a kind: t is a long, so it is no flag. A prefix search collects
// every match, duplicates included, but an exact read of cat finds nothing.
TEST_F(ItemTest, ReadsTheFirstOfANameAndTellsNoneFromZero) {
    const Item read = item(R"({num3: 0, flag: [{id: f, value: true}], long: [{id: t, value: 0}],
        num: [{id: cat1, value: 4}, {id: fish, value: 9}, {id: cat1, value: 5}, {id: cat0, value: 7}]})");
    EXPECT_EQ(read.num("cat1"), 4);
    EXPECT_EQ(read.num("cat"), 0);
    EXPECT_EQ(read.prefixedNums("cat"), (std::vector{4, 5, 7}));
    EXPECT_TRUE(read.flag("f"));
    EXPECT_FALSE(read.flag("t"));
    EXPECT_EQ(read.longNum("t"), 0U);
    EXPECT_EQ(read.longNum("f"), std::nullopt);
    EXPECT_EQ(read.long3(), 0U);
    EXPECT_EQ(read.long4(), std::nullopt);
}

TEST_F(ItemTest, TheFirstChooserThatFitsTheStateDecidesAlone) {
    // State 0 fits any state. It stands before the entry for state 1, so state 1 gives 12 and 99
    // is not reached. Once a chooser fits the state, a failure inside it ends the search with 0,
    // as for 3, 5 and 6. Predicates and entries pair up by position: in state 4 the unknown
    // operation is logged and passed over, and the second predicate picks 41.
    describe(R"({choosers: [{id: n, chInt: [
        {state: 2, predicates: [{operation: 1}], entries: [{value: [20]}]},
        {state: 3, predicates: [{operation: 2}], entries: [{value: [30]}]},
        {state: 4, predicates: [{operation: 3}, {operation: 1}], entries: [{value: [40]}, {value: [41]}]},
        {state: 5, predicates: [{operation: 1}], entries: [{value: []}]},
        {state: 6, predicates: [{operation: 1}]},
        {state: 0, predicates: [{operation: 1}], entries: [{value: [10, 11, 12]}]},
        {state: 1, predicates: [{operation: 1}], entries: [{value: [99]}]}]}]})");
    // The id 0 gives the seed 128, which picks the third of three values.
    for (const auto& [state, value] : {std::pair{1, 12}, {2, 20}, {3, 0}, {4, 41}, {5, 0}, {6, 0}})
        EXPECT_EQ(item(concat("{state: ", state, "}")).descInt("n"), value) << state;
    EXPECT_EQ(log.take(), Lines{"E [Chooser][chooseIndex][Unknown predicate operation][3]"});
}

TEST_F(ItemTest, AValueMayDependOnAnotherItem) {
    // Operation 2 compares the target with reg1 and reg2, and a reg1 left out fits any first
    // number: {5, 9} fails the first predicate and passes the second. With no target it cannot
    // hold, so the last predicate, which asks for nothing, gives d.
    describe(R"({choosers: [{id: r, chResource: [{
        predicates: [{operation: 2, reg1: 5, reg2: 3}, {operation: 2, reg2: 9}, {operation: 1}],
        entries: [{value: [a, b]}, {value: [c]}, {value: [d]}]}]}]})");
    using Targets = std::optional<ItemDescriptor::Target>;
    const std::pair<Targets, Lines> cases[] = {
        {{{5, 3}}, {"a", "b"}}, {{{5, 9}}, {"c"}}, {{{6, 3}}, {"d"}}, {std::nullopt, {"d"}}};
    for (const auto& [target, chosen] : cases)
        EXPECT_EQ(descriptor->chooseResources("r", {1, 0, target}), chosen);
    EXPECT_EQ(descriptor->chooseResources("s", {}), Lines{});
}

TEST_F(ItemTest, ConstantsReplaceChoosersAndAnUpdateReplacesAll) {
    const Item described = item("{id: 1}");
    describe(R"({customs: [{id: both, num: 7}, {id: word, str: hello}], choosers: [
        {id: both, chBool: [{predicates: [{operation: 1}], entries: [{value: [true]}]}]},
        {id: text, chString: [{predicates: [{operation: 1}], entries: [{value: [chosen]}]}]}]})");
    // A constant hides choosers of the same id, even those of another kind: both has the number 7,
    // so its bool chooser is not asked and descBool gives false.
    EXPECT_EQ(described.descInt("both"), 7);
    EXPECT_FALSE(described.descBool("both"));
    EXPECT_TRUE(descriptor->chooseBool("both", {}, true));
    EXPECT_EQ(descriptor->chooseInt("text", {}, 5), 5);
    // A constant without a string reads as an empty string, whereas an unknown id gives null, as
    // word does after the update below.
    EXPECT_EQ(described.descStringOrNull("both"), "");
    EXPECT_EQ(described.descStringOrNull("word"), "hello");
    EXPECT_EQ(described.descResource("word"), "");
    EXPECT_EQ(described.descStringOrNull("text"), "chosen");

    // The update drops the earlier constants and choosers, and the item made before it sees that
    // at once.
    describe("{itemClass: 4}");
    EXPECT_EQ(described.itemClass(), 4);
    EXPECT_EQ(described.descInt("both"), 0);
    EXPECT_EQ(described.descStringOrNull("word"), std::nullopt);
}

} // namespace
} // namespace quintfell
