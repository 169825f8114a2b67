#include "tests/support/control_stage.h"
#include "tests/support/pixels.h"

namespace quintfell {

class PanelControls : public ControlStage {
protected:
    PanelControls() { describe("plain", "{mc: a, vertical: stretch, horizontal: stretch}"); }
};

TEST_F(PanelControls, ASpaceAndARectFollowANamedSize) {
    globals.namedSizes().update("box", {10, 20});
    UIControlBase& space = make("{type: ui/space, sizeName: box, dw: 1, dh: 2}, "
                                "{type: ui/rect, sizeName: box, dw: 1, dh: 2, rect: {style: plain}}");
    UIControlBase& rect = *controlsOf(window)[1];
    EXPECT_EQ(sizeOf(*window), (Size{22, 22}));

    globals.namedSizes().update("box", {30, 40});
    frames();
    EXPECT_EQ(sizeOf(*window), (Size{62, 42}));

    space.update(UISize{5, 5});
    frames();
    EXPECT_EQ(rect.node().x(), 31) << "a space asks for no arrangement";
    rect.update(UISize{5, 5});
    frames();
    EXPECT_EQ(sizeOf(space), (Size{5, 5}));
    EXPECT_EQ(sizeOf(rect), (Size{6, 7}));
}

TEST_F(PanelControls, ARectHasAHoleWhereThereIsRoomForOne) {
    UIControlBase& rect = make("{type: ui/rect, rect: {style: plain}, holePadding: {left: 1, right: 2, bottom: 1}}");
    rect.update(UISize{4, 2});
    EXPECT_EQ(drawLetters(stage, 4, 2), (Letters{"a aa", "aaaa"}));
    rect.update(UISize{3, 2});
    rect.update(readYaml("{style: plain, mc: b}"));
    EXPECT_EQ(drawLetters(stage, 4, 2), (Letters{"bbb ", "bbb "}));
}

TEST_F(PanelControls, ALinkWithoutAValueLeavesTheLookAlone) {
    track("standing", {0}, "b");
    make("{type: ui/rect, rect: {style: plain, width: 2, height: 1}, links: [{type: link/value}]},"
         "{type: ui/composite, composite: standing, links: [{type: link/value}]}");
    EXPECT_EQ(film(1), "aab |");
}

TEST_F(PanelControls, ANodeRectLiesUnderItsChildrenWhereItIsAligned) {
    const struct {
        std::string_view keys;
        std::string_view shown;
    } cases[] = {
        {"dw: 0", "baaaaa "},
        {"dw: -3", "baaa   "},
        {"dw: -3, align: right", "b  aaa "},
        {"dw: -3, align: left, dx: 2.9", "b aaa  "},
        {"dw: -3, align: sideways, dx: 1", "b aaa  "},
        {"dh: -1, valign: bottom", "b      "},
        {"dh: -1, valign: top", "baaaaa "},
    };
    for (const auto& [keys, shown] : cases) {
        make(concat("{type: ui/noderect, rect: {style: plain}, format: {width: 6, height: 2}, ", keys,
                    ", elements: [{type: ui/image, animation: {resource: b}}]}"));
        window->needArrange();
        frames();
        EXPECT_EQ(row(7), shown) << keys;
    }
}

TEST_F(PanelControls, ANodeRectIsAlignedAgainWhenItsPicturesCome) {
    TestResources::pending("late_panel");
    make("{type: ui/noderect, rect: {style: plain, mc: late_panel, width: 2}, format: {width: 4, height: 1}, align: "
         "right}");
    frames();
    TestResources::picture("late_panel", letterBitmap({"c"}));
    EXPECT_EQ(film(1), "  cc|");
}

TEST_F(PanelControls, ANodeMaskFadesItsEdgesAsItIsSetUp) {
    TestResources::picture("gap", Bitmap::transparent(2, 6));
    TestResources::picture("slit", Bitmap::transparent(1, 6));
    UIControlBase& masked =
        make("{type: ui/nodemask, left: {mask: {resource: slit}, shift: {x: 1}}, right: {mask: {resource: gap}},"
             "elements: [{type: ui/rect, rect: {style: plain, width: 8, height: 6}}]}");
    EXPECT_EQ(row(8), "a aaaa  ");
    masked.update(UIMaskSetup{"slit", {1.9, 0}});
    EXPECT_EQ(row(8), "a  aaaa ");
    masked.update(UIMaskSetup{"", {}});
    EXPECT_EQ(row(8), "aaaaaaaa");
    masked.update(UIMaskSetup{});
    EXPECT_EQ(row(8), "a aaaa  ");

    TestResources::picture("band", Bitmap::transparent(1, 1));
    make("{type: ui/nodemask, top: {mask: {resource: band}, shift: {y: 1}}, bottom: {mask: {resource: band}},"
         "maskScalingMode: horizontal, elements: [{type: ui/rect, rect: {style: plain, width: 5, height: 5}}]}");
    EXPECT_EQ(drawLetters(stage, 5, 5), (Letters{"aaaaa", "     ", "aaaaa", "aaaaa", "     "}));
}

} // namespace quintfell
