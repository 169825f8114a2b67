#include "environment/environment.h"
#include "tests/playthrough/frame/sight.h"
#include "tests/playthrough/shop/shopping.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/world.h"

namespace quintfell {

// Everything that opens by itself is due at the same time.
class ComingHome : public Shopping {
protected:
    // Ends the game's session. The game then logs in again by itself, and can show an offer at once, since it already
    // knows the store's products.
    void logOut() {
        waitForStore();
        const Ref<World> before = &world();
        application().environment().relogon();
        waitUntil("the end of the game", [&] { return !before; });
    }

    void logInAgainWithPresentsWaiting() {
        logOut();
        sandbox().game.surprises = rules::ALL_SURPRISES;
        arrange([](rules::Turn& turn) {
            for (const auto type : {HomeItemType::debug_giftBox, HomeItemType::debug_facebookLinkBonus}) {
                rules::Item& box = turn.home.add(type);
                box.num1 = rules::packedTypeOf("fish");
                box.num2 = 20;
                box.num3 = 1001;
            }
        });
        waitForGame();
    }

    // Checks that only this window of the stack is on the screen after everything has come to rest, or none for an
    // empty id.
    void expectShown(const std::string& id, Here here = Here::current()) {
        step(id);
        std::string shown;
        for (const UIWindow* each : sight().windows())
            if (UIDispatcher::instance()->isWindowOpen(each->id()) && !each->hidden())
                shown += each->id();
        EXPECT_EQ(shown, id) << "line " << here.line;
    }

    void answer(const std::string& id, const char* button, Here here = Here::current()) {
        expectShown(id, here);
        tap(Target(button).in(id), here);
    }
};

TEST_F(ComingHome, GiftsDailyBonusAndBasketTakeTurnsAndTheOfferWaitsForTheNextTime) {
    start();
    logInAgainWithPresentsWaiting();
    answer("window_gifts_inbox", "Collect all");
    expectShown("window_gifts_arrive");
    see(window("window_gifts_send"));
    answer("window_gifts_send", "Not now");
    answer("window_daily_bonus_main", "Collect");
    answer("window_bonus_box", "Thank you!");
    expectShown("");
    EXPECT_EQ(player().held("fish"), 250 + 20 + 100 + 20);

    logInAgainWithPresentsWaiting();
    answer("window_offer", "No, thanks");
    expectShown("window_gifts_inbox");
    back();
    answer("window_bonus_box", "Thank you!");
    expectShown("");
    for (const char* button : {"ui_icon_gift", "ui_icon_offer", "ui_icon_lucky_box"})
        see(picture(button));
}

TEST_F(ComingHome, NothingOpensOverALesson) {
    sandbox().game.surprises = rules::ALL_SURPRISES;
    sandbox().game.surprises.erase(rules::Surprise::INTRO);
    start();
    pass(4min);
    logOut();
    waitForGame();
    see(window("window_hint_dialog"));
    expectShown("");
}

} // namespace quintfell
