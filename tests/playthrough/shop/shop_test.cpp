#include "core/serialization/json.h"
#include "tests/playthrough/shop/shopping.h"

namespace quintfell {

using Shop = Shopping;

TEST_F(Shop, CoinsAreBoughtAndThenTheDearestPackComesFirst) {
    start();
    step("home");
    tap(picture("ui_icon_coin").in("window_hud_home"));
    see("incl. 25 free");
    step("shop");
    EXPECT_LT(placeOf("$0.99").y, placeOf("$49.99").y);
    pay("$4.99");
    see("Thank you!");
    see("+275");
    step("thanks");
    closeThanks();
    see(Target("305").in("window_shop"));
    EXPECT_GT(placeOf("$0.99").y, placeOf("$49.99").y);
    EXPECT_FALSE(sees(containing("cancelled")));
    step("paying");

    pay("$49.99");
    closeThanks();
    EXPECT_EQ(coins(), 305 + 3500);
    back();
    seeNo(window("window_shop"));
}

TEST_F(Shop, WhoLacksCoinsIsShownTheWayAndPaysNothingUnlessAllGoesWell) {
    start();
    arrange([](rules::Turn& turn) { turn.home.notify(HomeNotificationType::NotEnoughCoins); });
    step("lacking");
    tap("Get coins");
    seeNo("Not enough coins");
    pay("$0.99", "Cancel");
    see(containing("Nothing was paid"));
    step("cancelled");

    waitForStore();
    store().trouble.purchaseError = "down";
    tap("$0.99");
    see("No luck at the till");
    step("failed");
    tap("OK");
    see(containing("Coins skip a wait"));
    EXPECT_EQ(coins(), 30);
}

TEST_F(Shop, WithoutProductsItSaysSoAndAsksAgain) {
    sandbox().web.mishaps["paymentGetDescription"] = {.result = "E_ERROR", .times = 1};
    allowComplaint("[Payments");
    start();
    tap("Shop");
    see(containing("isn't answering"));
    step("empty");
    tap("Try again");
    see("$0.99");
    seeNo("Try again");
}

TEST_F(Shop, ItShowsAsManyPacksAsTheServiceHas) {
    const char* const ids[] = {"coins_small", "coins_modest", "upsell_small", "coins_medium", "upsell_medium",
                               "coins_large", "upsell_large", "coins_huge",   "coins_giant"};
    const auto openWithPacks = [&](int count) {
        Value::List packs;
        for (int index = 0; index < count; ++index) {
            const ValueMap amounts{{"base", 250'000 * (index + 1)}, {"extra", 10'000 * index}};
            packs.emplace_back(ValueMap{{"id", ids[index]},
                                        {"group", "coins"},
                                        {"price", ValueMap{{"value", index + 1}, {"currency", "USD"}}},
                                        {"content", ValueMap{{"coins", amounts}}}});
        }
        const ValueMap response{{"locale", "en_US"}, {"products", packs}};
        sandbox().web.mishaps["paymentGetDescription"] = {
            .body = writeJson(ValueMap{{"result", "E_OK"}, {"response", response}})};
        start();
        tap("Shop");
        see("$0.99");
        step(concat(count, " packs"));
    };
    const Target slider = picture("ui_scroll_slider");
    openWithPacks(3);
    see("$2.99");
    EXPECT_FALSE(sees(slider)) << "there is nothing to scroll";

    openWithPacks(9);
    scrollTo("$49.99");
    step("scrolled");
    see(slider);
    pay("$49.99");
    closeThanks();
    EXPECT_EQ(coins(), 30 + 3500);
}

TEST_F(Shop, APurchaseThatIsBrokenOffArrivesExactlyOnce) {
    const auto payDespite = [&](const WebService::Mishap& mishap) {
        const std::size_t sent = sandbox().web.callsOf(RECEIPT).size();
        sandbox().web.mishaps[RECEIPT] = mishap;
        pay("$0.99");
        waitUntil("the receipt", [&] { return sandbox().web.callsOf(RECEIPT).size() > sent; });
        if (mishap.cutsLine)
            see("No luck at the till");
    };
    const auto payUnknownToTheGame = [&] {
        const Subscription question = store().buy("coins_small", [](auto&) {});
        tap("Buy");
    };
    const auto payToTheEnd = [&] {
        pay("$0.99");
        see("Thank you!");
    };
    const auto payAndKeepTheRecord = [&] {
        payToTheEnd();
        quit();
        const Value receipt = sandbox().web.callsOf(RECEIPT).back()["receipt"];
        const ValueMap record{{"id", "kept"}, {"productId", "coins_small"}, {"receipt", receipt}};
        LocalStorage("store", nextLaunch().dataFolder).set("records", writeJson(Value::List{record}));
    };
    const struct {
        const char* after;
        std::function<void()> buy;
        int coinsSoFar;
        bool isThankedAtStart = true;
    } breaks[] = {
        {"the store answered", payUnknownToTheGame, 0},
        {"the receipt was sent", [&] { payDespite({.staysSilent = true}); }, 0},
        {"the receipt was lost", [&] { payDespite({.cutsLine = true}); }, 0},
        {"the service credited", [&] { payDespite({.staysSilent = true, .afterWork = true}); }, 50},
        {"the answer was lost", [&] { payDespite({.cutsLine = true, .afterWork = true}); }, 50},
        {"the answer came", payAndKeepTheRecord, 50},
        {"the record was removed", payToTheEnd, 50, false},
    };
    start();
    for (const auto& each : breaks) {
        SCOPED_TRACE(each.after);
        const int before = coins();
        tap("Shop");
        each.buy();
        quit();
        EXPECT_EQ(coins(), before + each.coinsSoFar);

        sandbox().web.mishaps.clear();
        start();
        if (each.isThankedAtStart)
            closeThanks();
        waitForStore();
        see(concat(before + 50));
        EXPECT_EQ(coins(), before + 50);
        EXPECT_TRUE(store().records().empty());
    }
}

} // namespace quintfell
