#include "display/text/bitmap_label_font.h"
#include "tests/support/ui_stage.h"

namespace quintfell {

namespace {

class UIGlobalsTest : public UIStage {
protected:
    UIGlobalsTest() : UIStage({.countProductsInGroup = [this](std::string_view) { return products; }}) {}

    // Clears the options, because resources are kept from test to test.
    ~UIGlobalsTest() override {
        for (const char* id : {"conf_base_ui_options", "conf_region_ui_options", "conf_platform_ui_options"})
            describe(id, "{}");
    }

    int products = 3;
};

} // namespace

TEST_F(UIGlobalsTest, ALaterOptionResourceWinsForTheKeysThatItHolds) {
    describe("conf_font", "alphabet: []");
    describe("conf_base_ui_options", R"(
        skin: [{name: ^gap, number: 4}, {name: ^title, string: base}, {name: ^round, boolean: true}]
        button: {sound: click, push: sink}
        window: {openSound: whoosh, faderAlphaLight: 0.25, faderColor: 255}
        fonts: [{name: gold, conf: conf_font}])");
    TestResources::pending("conf_region_ui_options");
    describe("conf_platform_ui_options", "{skin: [{name: ^gap, number: 8}, {name: ^title}], button: {sound: tap}}");
    UIOptions& options = globals.options();
    options.readResources();
    EXPECT_TRUE(BitmapLabelFont::find("gold"));
    EXPECT_FALSE(BitmapLabelFont::find("silver"));
    EXPECT_EQ(complaints(), std::vector<std::string>{"E [UIOptions][Font not found: silver]"});

    describe("conf_region_ui_options", R"(
        skin: [{name: ^gap, number: 6}]
        button: {sound: knock}
        window: {faderAlphaLight: 0.5}
        fonts: [{name: dummy, conf: conf_font}])");
    EXPECT_EQ(options.writeSkinTo(Archive().with({{"^gap", 1}, {"^index", 2}})),
              Archive().with({{"^gap", 8}, {"^index", 2}, {"^title", "base"}, {"^round", true}}));
    EXPECT_EQ(options.button().sound + options.button().push + options.window().openSound, "tapsinkwhoosh");
    EXPECT_EQ(options.window().faderAlphaLight, 0.5);
    EXPECT_EQ(options.window().faderColor, 255);
    EXPECT_TRUE(options.getFont("dummy"));
    EXPECT_EQ(options.getFont("gold"), options.getFont("dummy"));
}

TEST_F(UIGlobalsTest, ProductsBeyondTheListLookLikeItsEnds) {
    EXPECT_EQ(UIOptions::paymentProductImage(-1), "ui_payments_pack1");
    EXPECT_EQ(UIOptions::paymentProductImage(1), "ui_payments_pack2");
    EXPECT_EQ(UIOptions::paymentProductText(6), "texts_ui_payments_product_coins_6");
}

TEST_F(UIGlobalsTest, AResetForgetsTheScreenButKeepsTheShopAndTheObservers) {
    int inputChanges = 0;
    const Subscription observer = globals.inputTextChangedSignal().addObserver([&] { ++inputChanges; });
    globals.getRadioGroup("tabs").select(1);
    globals.namedSizes().update("bar", {1, 1});
    globals.setInputTextValue("name", "Tom");
    globals.setStatusCode(3);
    const Ref<ListScrollState> scroll = globals.getPaymentProductsScroll("coins");
    EXPECT_EQ(scroll->length(), 3);

    globals.reset();
    EXPECT_FALSE(globals.getRadioGroup("tabs").isInitialized());
    EXPECT_FALSE(globals.namedSizes().have("bar"));
    EXPECT_EQ(globals.getInputTextValue("name"), "");
    EXPECT_EQ(globals.statusCode(), 0);
    globals.setInputTextValue("name", "");
    EXPECT_EQ(inputChanges, 2);
    products = 5;
    productsChanged.dispatch();
    EXPECT_EQ(scroll->length(), 5);
}

TEST_F(UIGlobalsTest, TheBeatCountsItsPeriodFromTheLastOne) {
    Timer timer;
    std::string beats;
    const Subscription observer = timer.signal().addObserver([&] { beats.back() = '+'; });
    const auto pass = [&](std::initializer_list<int> steps) {
        for (const int milliseconds : steps) {
            beats += '-';
            clock.advance(milliseconds);
            timer.tick();
        }
    };
    pass({0, 1000, 500, 1000, 1});
    describe("conf_timer", "period: 10");
    pass({10, 1});
    EXPECT_EQ(beats, "+-+-+-+");
}

} // namespace quintfell
