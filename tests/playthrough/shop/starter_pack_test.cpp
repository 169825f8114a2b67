#include "tests/playthrough/shop/shopping.h"

namespace quintfell {

using StarterPacks = Shopping;

TEST_F(StarterPacks, ThePresentIsBoughtWrappedAndDelivered) {
    start();
    const Target present = widget(HomeItemType::debug_starterPack);
    waitForStore();
    scrollTo(present);
    step("garden");
    tap(present);
    see("×1000");
    step("window");
    pay("Buy for $1.99");
    closeThanks();
    seeNo(window("window_starter_pack"));
    tap(present);
    see("On its way");
    step("pending");
    EXPECT_EQ(coins(), 30);
    tap("OK");
    see("1250");
    see("180");
    seeNo(picture("field_gift_box"));
}

TEST_F(StarterPacks, OneThatIsBrokenOffArrivesExactlyOnce) {
    start();
    waitForStore();
    tap(widget(HomeItemType::debug_starterPack));
    payAndRestartUnanswered("Buy for $1.99");
    pass(1min);
    see("180");
    see("1250");
}

} // namespace quintfell
