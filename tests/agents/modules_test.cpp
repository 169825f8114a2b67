/*
 * Checks the items of the shop, which are starter packs, a bonus box and purchase offers, from
 * their arrival to the message that claims or reports them. The fixture posts the end of a payment
 * as an event, in place of a real shop. The tests then follow widgets, windows and sent messages
 * while items are replaced or deleted and the home is detached.
 */
#include "environment/environment.h"
#include "environment/settings/local_data.h"
#include "environment/shop/payment_events.h"
#include "game/modules/purchase_offers_manager.h"
#include "tests/agents/home_stage.h"

namespace quintfell {

class ShopAgents : public HomeStage {
protected:
    void finishPayment(std::string_view group, bool success = true) {
        const auto product = std::make_shared<PaymentProduct>(PaymentProduct{.group = std::string(group)});
        postEvent<EvPaymentFinished>(success, product);
        // Posted events wait in a queue. Processing it here lets a test check the effects right
        // after the call.
        EventsQueue::instance().processAll();
    }
};

TEST_F(ShopAgents, StarterPacksShareOneWidgetThatFollowsThePackThatCounts) {
    describe("test_pack", "{hitArea: {width: 20, height: 20}, inPurchasingWindow: test_menu}");
    describeType(HomeItemClass::starterPack, "style: test_pack, disabled: true");
    send({"{id: 1, type: 29}", "{id: 2, type: 29}"});
    EXPECT_EQ(field().debug_widgets().size(), 1u);
    send({}, "{deleted: [1]}");
    // The shared widget is still found under the id 1, although that item is gone. The report
    // below names item 2, the pack that counts now.
    tapWidget(1, {5, 5});
    EXPECT_EQ(openWindows(), "test_menu");

    sent.take();
    // A payment of another group and a failed one of the right group must both go unreported.
    finishPayment("coins");
    finishPayment("starter", false);
    EXPECT_TRUE(sent.take().empty());
    finishPayment("starter");
    const Lines reports = sent.take();
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_NE(reports[0].find("item: 2"), std::string::npos) << reports[0];

    send({}, "{deleted: [2]}");
    EXPECT_TRUE(field().debug_widgets().empty());
}

TEST_F(ShopAgents, ABonusBoxIsClaimedOnceAlsoWhileAScriptPlaysInThePlaceOfTheHome) {
    describeType(HomeItemClass::bonusBox, "ui: test_menu");
    send({"{id: 1, type: 28}"});
    // Detaching and attaching again must neither open a second window nor claim the box.
    world->applyModelUpdate(location->detach());
    world->applyModelUpdate(location->reattach());
    play(2);
    EXPECT_EQ(openWindows(), "test_menu");
    EXPECT_EQ(sent.take(), Lines{});

    // The window is closed while the home is detached. The claim has to go out all the same, and
    // once.
    world->applyModelUpdate(location->detach());
    windows->closeTopWindow();
    play(2);
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 1 choice: 2 debug_value: 28"});
}

TEST_F(ShopAgents, AnOfferPausesFromAPurchaseToTheAnswerAndTellsWhenItsItemLeaves) {
    describeType(HomeItemClass::purchaseOffers, "active: true");
    PurchaseOffersManager& offers = world->purchaseOffers();
    send({"{id: 1, type: 30, bit: true}"});
    finishPayment("coins", false);
    EXPECT_TRUE(offers.isActive());
    finishPayment("coins");
    EXPECT_FALSE(offers.isActive());
    // The same item again counts as the server's answer and ends the pause that the successful
    // payment began.
    send({"{id: 1, type: 30, bit: true}"});
    EXPECT_TRUE(offers.isActive());

    // Stores the bonus type 2 under 50, the num2 of the items below. It comes back as arg1: 2 in
    // the claim.
    world->environment().localData().setUpsellBonusType(50, 2);
    finishPayment("upsell");
    send({"{id: 1, type: 30, num1: 500, num2: 50}"});
    sent.take();
    describeType(HomeItemClass::purchaseOffers, "active: true, claim: true");
    const Lines claim{"who: 7 item: 1 choice: 2 arg1: 2 debug_value: 30"};
    send({"{id: 1, type: 30, num1: 500, num2: 50}"});
    EXPECT_EQ(sent.take(), claim) << "the first answer came before the bonus";
    send({"{id: 1, type: 30, num1: 500, num2: 50, bit: true}"});
    offers.start();
    EXPECT_EQ(sent.take(), claim) << "as after a game that ended in between";

    // Starts as true, so that it can only turn false if the observer is called when the item
    // leaves.
    bool isPaying = true;
    const Subscription observer = offers.changed().addObserver([&] { isPaying = offers.isPayingUser(); });
    send({}, "{deleted: [1]}");
    EXPECT_FALSE(isPaying);
}

} // namespace quintfell
