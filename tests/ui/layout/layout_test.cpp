/*
 * Opens windows from YAML and compares the resulting sizes and child positions with values worked
 * out by hand. It also checks how a block of elements is repeated with a running index, and how a
 * container follows its children when they are resized or hidden. Layout changes made after
 * opening are picked up by frames(), while a pushed position takes effect at once.
 */
#include "tests/support/ui_stage.h"

namespace quintfell {

using LayoutTest = UIStage;

// Returns the size of a window and the places of its children: "60x30: 5,5 3,5".
static std::string arranged(const Ref<UIWindow>& window, const std::vector<UIControlBase*>& children) {
    std::string text = concat(window->format().m_width, "x", window->format().m_height, ":");
    for (UIControlBase* child : children)
        text += concat(" ", child->node().x(), ",", child->node().y());
    return text;
}

// The printed size is that of the content, not of the room given: in a format 100 wide a child of
// 50 still prints 50, though it is centred at (100-50)/2=25.
TEST_F(LayoutTest, PlacesChildren) {
    // With align justify the spacing is left out of the size and the spare room goes between the
    // children. If there is none, as with height 10 for two children of 20, vspacing applies and
    // the second lands at 20+10=30. Custom columns repeat: [60, 70] gives a third column of 60, so
    // the width is 60+70+60+2=192.
    const struct {
        std::string_view container;
        std::vector<std::string_view> children; // their formats after "{width: 50, height: 20"
        // Positions lose their fraction unless round is false: padding 1 and x 9.7 make 10.7,
        // placed at 10, while the size keeps 60.7.
        std::string_view expected;
    } cases[] = {
        {"layout: {align: center, valign: middle, padding: {left: 5, right: 5, top: 5, bottom: 5}}",
         {"}", ", minWidth: 90}", ", align: right, x: -2}"},
         "60x30: 5,5 5,5 3,5"},
        {"format: {width: 100, minHeight: 45}, layout: {align: center, valign: bottom}",
         {"}", ", zeroh: center, zerov: bottom}", ", align: right}"},
         "50x20: 25,25 50,45 50,25"},
        {"format: {width: 300}, layout: {type: layout/horizontal, hspacing: 10, align: center}",
         {"}", "}", "}"},
         "170x20: 65,0 125,0 185,0"},
        {"format: {width: 300}, layout: {type: layout/horizontal, hspacing: 10, align: justify, skipInvisible: true}",
         {"}", "}, visible: false", "}"},
         "100x20: 0,0 250,0 250,0"},
        {"layout: {type: layout/horizontal, hspacing: 10}", {"}, visible: false", "}"}, "110x20: 0,0 60,0"},
        {"format: {height: 100, width: 60}, layout: {type: layout/vertical, vspacing: 10, valign: bottom}",
         {"}", ", align: right}"},
         "50x50: 0,50 10,80"},
        {"format: {height: 10}, layout: {type: layout/vertical, vspacing: 10, valign: justify}",
         {"}", "}"},
         "50x40: 0,0 0,30"},
        {"layout: {type: layout/grid, elementsInRow: 3, hspacing: 1, vspacing: 2, customColumns: [60, 70], align: "
         "right}",
         {"}", "}", "}", "}"},
         "192x42: 10,0 81,0 142,0 10,22"},
        {"layout: {type: layout/grid, elementsInRow: 0, customRows: []}", {"}", "}"}, "50x40: 0,0 0,20"},
        {"layout: {type: layout/fixed, padding: {left: 1}}",
         {", x: 9.7, y: -0.5}", ", x: -99}"},
         "60.7x20: 10,0 -98,0"},
        {"layout: {round: false}", {", x: 2.5}"}, "50x20: 2.5,0"},
    };
    for (const auto& [container, children, expected] : cases) {
        // A child's string closes the format brace itself, so "}, visible: false" sets a key of
        // the node. YAML accepts the comma left after the last element.
        std::string yaml = concat("{", container, ", elements: [");
        for (const std::string_view child : children)
            yaml += concat("{type: ui/node, format: {width: 50, height: 20", child, "},");
        const Ref<UIWindow> window = open(yaml + "]}");
        EXPECT_EQ(arranged(window, controlsOf(window)), expected) << container;
    }
}

TEST_F(LayoutTest, RepeatsABlockAndTellsEachCopyItsIndex) {
    // Elements before the block see index 0 and those after it the last index used: 5 and 7 for
    // the copies, then 7 for element 4. Without duplicateParts, or with 0, the block reaches the
    // end of the list. The last case adds up to more than a 32-bit int holds and must leave the
    // list as it is.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"duplicateStart: 1, duplicateParts: 2, duplicate: 2, startindex: 5, step: 2", " 0.1 5.2 5.3 7.2 7.3 7.4"},
        {"duplicateStart: 2, duplicate: 2", " 0.1 0.2 0.3 0.4 1.3 1.4"},
        {"duplicateStart: 1, duplicateParts: 2, duplicate: 0", " 0.1 0.4"},
        {"duplicateStart: 1, duplicateParts: 0", " 0.1"},
        {"duplicateStart: 9, duplicateParts: 2147483647", " 0.1 0.2 0.3 0.4"},
    };
    for (const auto& [keys, expected] : cases) {
        std::string yaml = concat("{setindex: ^i, ", keys, ", elements: [");
        for (int element = 1; element <= 4; ++element)
            yaml += concat("{type: ui/node, format: {x: ^i, y: ", element, "}},");
        std::string built;
        for (UIControlBase* control : controlsOf(open(yaml + "]}")))
            built += concat(" ", control->format().m_userX, ".", control->format().m_userY);
        EXPECT_EQ(built, expected) << keys;
    }
}

TEST_F(LayoutTest, FollowsChangesAtTheNextTickAndPublishesNamedSizes) {
    const auto controls = controlsOf(open(R"(
        elements:
          - type: ui/node
            name: row
            layout: {type: layout/horizontal, skipInvisible: true}
            elements: [{type: ui/node, format: {width: 30, height: 10}}, {type: ui/node}])"));
    // The row becomes 30+20=50 wide and as high as its tallest child, 10. Hiding the first child
    // leaves 20 by 5.
    controls[2]->update(UISize{20, 5});
    frames();
    EXPECT_EQ(globals.namedSizes().get("row"), (Size{50, 10}));
    controls[1]->hide();
    frames();
    EXPECT_EQ(globals.namedSizes().get("row"), (Size{20, 5}));

    controls[0]->update(UIPosition{.y = 40});
    // A global position is converted through the parent, so the row's own shift to y=40 does not
    // add to it.
    controls[2]->update(UIPosition{.x = 7, .y = 45, .global = true});
    EXPECT_EQ(controls[2]->node().localToGlobal(), (Point{7, 45}));
}

} // namespace quintfell
