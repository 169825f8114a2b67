#include "tests/support/ui_stage.h"

namespace quintfell {

namespace {

class TooltipTest : public UIStage {
protected:
    static constexpr Point FIRST{110, 310};
    static constexpr Point SECOND{210, 310};
    static constexpr Point PLAIN{310, 310};
    static constexpr Point NOWHERE{900, 600};

    // Opens three zones of 80 by 40 in a row that begins at (100, 300). The last zone has no tooltip.
    void openZones(std::string_view arrange = {}) {
        const auto zone = [](int x, std::string_view links) {
            return concat("{type: ui/clickzone, zone: {width: 80, height: 40}, format: {x: ", x, ", y: 300}, links: [",
                          links, "]},");
        };
        zones = controlsOf(
            open(concat("elements: [",
                        zone(100, concat("{type: link/tooltip, style: small, res: first}, {type: link/tooltiparrange, ",
                                         arrange, "}")),
                        zone(200, "{type: link/tooltip, style: large, res: second}"), zone(300, ""), "]")));
        frames();
    }

    void hover(Point place, int framesAfter) {
        mouse(PointerPhase::HOVER, place);
        frames(framesAfter);
    }

    std::string current() {
        const TooltipHandler* handler = globals.tooltips().currentOrNull();
        return handler ? handler->tooltip.res : "";
    }

    UIControlBase& popup(std::string_view keys) {
        describe(UIOptions::TOOLTIPS_WINDOW, concat("elements: [{", keys, "}]"));
        globals.tooltips().activateView();
        return *controlsOf(windows->debug_windows().back())[0];
    }

    std::vector<UIControlBase*> zones;
};

} // namespace

TEST_F(TooltipTest, ComesWhenTheMouseHasRestedOnOneControl) {
    openZones();
    hover(FIRST, 20);
    hover(SECOND, 20);
    zones[1]->update(UITooltip{"large", "changed"});
    hover(SECOND + Point{5, 5}, 4);
    EXPECT_EQ(current(), "");
    frames();
    EXPECT_EQ(current(), "changed");
    zones[1]->update(UITooltip{"large", "again"});
    EXPECT_EQ(current(), "again");

    hover(FIRST, 20);
    hover(PLAIN, 30);
    EXPECT_EQ(current(), "");
}

TEST_F(TooltipTest, GoesWithWhateverEndsItsReason) {
    const std::pair<std::string_view, std::function<void()>> cases[] = {
        {"left", [&] { hover(NOWHERE, 0); }},
        {"disabled and left", [&] { zones[0]->disable(), hover(NOWHERE, 0); }},
        {"hidden", [&] { zones[0]->hide(); }},
        {"another window", [&] { open("{}", "window_other"); }},
        {"the view hidden", [&] { globals.tooltips().hide(); }},
        {"reloaded", [&] { describe("window_test", "{}"); }},
    };
    for (const auto& [name, end] : cases) {
        openZones();
        hover(FIRST, 25);
        ASSERT_EQ(current(), "first") << name;
        end();
        EXPECT_EQ(current(), "") << name;
    }
}

TEST_F(TooltipTest, AFingerCallsItByALongPress) {
    withTouchScreen();
    openZones();
    mouse(PointerPhase::BEGAN, FIRST);
    frames(24);
    EXPECT_EQ(current(), "");
    frames();
    EXPECT_EQ(current(), "first");
    mouse(PointerPhase::ENDED, FIRST);
    EXPECT_EQ(current(), "");

    mouse(PointerPhase::BEGAN, SECOND);
    frames(25);
    zones[1]->hide();
    frames();
    EXPECT_EQ(current(), "");

    hover(FIRST, 24);
    EXPECT_EQ(current(), "") << "a mouse has to rest here too";
    frames();
    EXPECT_EQ(current(), "first");
}

TEST_F(TooltipTest, ThePopupOfItsStyleLiesBesideItsOwnerAndOnTheStage) {
    const std::pair<std::string_view, Point> cases[] = {
        {"align: center, valign: top, targetRect: {y: -10, width: 20, height: 10}", {20, 175}},
        {"align: right, valign: middle", {180, 270}},
        {"align: left, valign: bottom, screenPadding: {left: 7, bottom: 250}", {7, 290}},
        {"align: elsewhere, targetRect: {x: 30, y: 40}", {30, 40}},
    };
    const UIControlBase& control = popup(R"(type: ui/node, links: [{type: link/tooltipcurrent, styleName: small,
        parameter: position, showIfTrue: true, positionDesc: {targetSizeAnchor: popup}}])");
    for (const auto& [arrange, place] : cases) {
        globals.namedSizes().update("popup", {10, 10});
        openZones(arrange);
        hover(SECOND, 25);
        EXPECT_FALSE(control.visible());
        hover(FIRST, 25);
        EXPECT_TRUE(control.visible());
        globals.namedSizes().update("popup", {200, 100});
        frames();
        EXPECT_EQ((Point{control.format().m_userX, control.format().m_userY}), place) << arrange;
    }
}

TEST_F(TooltipTest, ThePopupIsGivenTheIdOfItsText) {
    const Archive links(readYaml(R"(links: [{type: link/tooltipcurrent, styleName: small, parameter: text},
        {type: link/tooltipcurrent, styleName: small, parameter: odd, hideIfTrue: true}])"));
    openZones();
    hover(FIRST, 25);
    const UIControlState state = UILink::getListState(links, "links");
    ASSERT_EQ(state.data().size(), 1U);
    EXPECT_EQ(std::get<std::string>(state.data()[0]), "first");
    EXPECT_TRUE(state.hidden());
    EXPECT_EQ(complaints(), std::vector<std::string>{"W [UILinkTooltip] unknown parameter: odd"});

    zones[0]->update(UITooltip{"small", ""});
    EXPECT_TRUE(UILink::getListState(links, "links").data().empty());
}

} // namespace quintfell
