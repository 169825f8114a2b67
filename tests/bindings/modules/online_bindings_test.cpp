/*
 * Checks what windows show of friends, gifts, invitations, the shop and other profiles when the
 * data comes from a web service. A sandbox plays the service, and a test stores its replies by
 * method name before it runs the action that asks for them. Requests finish later, so the tests
 * check the state in between, wait with runUntil and then ask the links again. The fixture logs on
 * first and clears the log and the sent commands, so each test starts from the same state.
 */
#include "environment/environment.h"
#include "environment/logon/remapper.h"
#include "environment/shop/payments.h"
#include "game/home/home_globals.h"
#include "game/modules/friends_manager.h"
#include "game/modules/gifts_manager.h"
#include "game/modules/invitation_manager.h"
#include "game/modules/purchase_offers_manager.h"
#include "game/modules/starter_pack_manager.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgFriendsShared.pb.h"
#include "sandbox/sandbox.h"
#include "servermodel/modules/purchase_offers.h"
#include "servermodel/modules/starter_pack.h"
#include "tests/bindings/world_stage.h"
#include "tests/support/run_until.h"
#include "tests/support/server_identity.h"

namespace quintfell {

namespace {

// A web service whose answers the test chooses.
class WebPeer {
protected:
    // Points the environment at the sandbox, so it has to be called after the sandbox is built.
    ValueMap options() const {
        return {{"WEB_CONNECT_BASE_URL", m_sandbox.web.connectUrl()}, {"DEVICE_LOGIN_COMMAND", "androidDeviceLogin"}};
    }

    // The YAML is wrapped as a successful result and stored as JSON. A method has one stored
    // reply, so a second call for the same method replaces the first.
    void answerWith(const std::string& method, std::string_view response) {
        const Value reply = ValueMap{{"result", "E_OK"}, {"response", readYaml(response)}};
        m_sandbox.web.mishaps[method] = {.body = writeJson(reply)};
    }

private:
    // Declared before the sandbox, which takes its path while being built. Members are destroyed
    // in reverse order, so the folder also outlives the sandbox.
    TemporaryFolder m_folder;
    Sandbox m_sandbox{{.folder = m_folder.path(), .identity = serverSide()}};
};

// Tests what windows show of friends, of the shop and of the player's other profiles.
class OnlineBindings : protected WebPeer, public WorldStage {
protected:
    // WebPeer has to stay the first base: options() reads the sandbox's URL while WorldStage is
    // being built, and the sandbox must live until WorldStage is gone. The callback reaches into
    // the environment, so it can run only after construction.
    OnlineBindings()
        : WorldStage({.countProductsInGroup = [this](auto group) { return countProducts(group); }}, options()) {
        offline.environment.startAutoLogon();
        // Logging on takes a number of steps, and the tests need it complete before they ask the
        // service for anything.
        runUntil([this] { return offline.environment.isLoggedIn(); });
        users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 7, additional: [{id: level, num: [6]}]}"));
        users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 9, name: Nina}"));
        // Drops what the logon and the user updates have logged and sent, as the tests compare
        // whole lists of lines.
        log.take();
        sent.take();
    }

private:
    int countProducts(std::string_view group) {
        // The size is converted because the callback counts in int; a group without products gives
        // 0.
        return static_cast<int>(offline.environment.payments().productsOf(group).size());
    }
};

} // namespace

TEST_F(OnlineBindings, FriendsAreShownWithWhatTheyMayBeSent) {
    // The scheduled window opens by itself once its data is there, so its description must exist
    // by then.
    describe("window_gifts_send", "{}");
    users.applyFriendList(*testMessage<MsgFriendsShared::ProtoFriendList>("friendId: [9]"));
    // The recipient's gameIdHex is the id of friend 9, which ties the entry from the web service
    // to a known user.
    answerWith("invitationGetRequestRecipients",
               "recipients: [{name: Nina Hay, avatar: face, recipient: token, gameIdHex: '9'}]");
    run("{type: action/friends, action: prepare}, {type: action/invitation, action: prepare}, "
        "{type: action/gifts, action: scheduleSendWindow}");
    // Asked before any waiting, while the replies are still on their way: the window is scheduled
    // and there are no recipients yet.
    expectAnswers("link/gifts", {{"parameter: isSendWindowScheduled", "show"}});
    expectAnswers("link/invitation", {{"parameter: hasAnyRecipients", "hide"}});
    // Gifts and invitations fill their lists separately, so both must have arrived before the
    // checks go on.
    runUntil([this] { return world.gifts().giftees().nonEmpty() && world.invitation().selection().nonEmpty(); });

    expectAnswers("link/gifts", {{"parameter: isSendWindowScheduled", "hide"}});
    // The one friend stands at visualIndex 1, and 2 is past the end. Place 0 is not one that a
    // gift can be sent to.
    expectAnswers("link/friend", {{"visualIndex: 1", "show"},
                                  {"visualIndex: 2", "hide"},
                                  {"parameter: canSendGift", "hide"},
                                  {"parameter: canSendGift, visualIndex: 1", "show"}});
    expectAnswers("link/user, parameter: fullname",
                  {{"userLinks: [{type: link/friend, visualIndex: 1, parameter: user}]", "'Nina'"}});

    const char* variants = "variants: [{string: no}, {string: yes}]";
    // Recipients start out selected, so isSelected picks the second variant, 'yes'.
    expectAnswers(concat("link/giftee, ", variants), {{"", "show"},
                                                      {"index: 1", "hide"},
                                                      {"parameter: avatar", "'face'"},
                                                      {"parameter: name", "'Nina Hay'"},
                                                      {"parameter: isSelected", "'yes' show"}});
    expectAnswers("link/gifts", {{"parameter: isAnySelected", "show"}});
    // There is one giftee, so a single toggle leaves nothing selected.
    run("{type: action/giftee, action: toggleSelection}");
    expectAnswers("link/gifts", {{"parameter: isAnySelected", "hide"}});
    expectAnswers("link/invitation", {{"parameter: hasAnyRecipients", "show"}, {"parameter: isAllSelected", "show"}});
    expectAnswers("link/invitation", {{"parameter: isAnySelected", "show"}});
    // With one invitee, isAllSelected and isAnySelected change together. The giftees keep a
    // selection of their own, which is why the toggle above left this one alone.
    run("{type: action/invitee, action: toggleSelection}");
    expectAnswers("link/invitation", {{"parameter: isAllSelected", "hide"}, {"parameter: isAnySelected", "hide"}});
    // The short name is the first word of the full one, so 'Nina Hay' becomes 'Nina'.
    expectAnswers(concat("link/invitee, ", variants), {{"", "show"},
                                                       {"visualIndex: 1", "hide"},
                                                       {"parameter: avatar", "'face'"},
                                                       {"parameter: name", "'Nina Hay'"},
                                                       {"parameter: shortName", "'Nina'"},
                                                       {"parameter: isSelected", "'no' hide"}});

    // Friend 8 is in the list but nothing is known of them yet, so no place is shown. The user
    // info alone makes them appear, without a new friend list.
    users.applyFriendList(*testMessage<MsgFriendsShared::ProtoFriendList>("friendId: [8, 9]"));
    expectAnswers("link/friend", {{"visualIndex: 2", "hide"}});
    users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 8, name: Otto}"));
    expectAnswers("link/friend", {{"visualIndex: 2", "show"}});
}

TEST_F(OnlineBindings, ProductsAreShownWithWhatAnOfferAddsToThem) {
    // The starter pack holds 9 of type 1. The upsell bonus adds 50 percent coins and goods of type
    // 2 in proportion to the coins bought.
    const auto config = testMessage<MsgConfig::SharedConfig>(R"({starter_pack: [{packed_type: 1, num: 9}],
        upsell_bonuses: [{type: 4, bonus_coins_percent: 50, items: [{packed_type: 2, one_per_coins_num: 40}]}]})");
    world.purchaseOffers().applySharedConfig(*config, home.stylesLib());
    world.starterPack().applySharedConfig(*config, home.stylesLib());
    const auto pack = items.make<StarterPack>("{id: 5}");
    world.starterPack().updateAgent(*pack);
    // Products are told apart by their group. In the coins group the second one alone has extra
    // coins and a tag, so each of those checks has a case for yes and one for no.
    answerWith("paymentGetDescription", R"({locale: en, products: [
        {id: coins_small, group: coins, price: {value: 1, currency: USD}, content: {coins: {base: 50}}},
        {id: coins_large, group: coins, price: {value: 9, currency: USD}, content: {coins: {base: 500, extra: 100}}, tags: [best]},
        {id: starter_pack, group: starter, price: {value: 1, currency: USD}, content: {coins: {base: 1}}},
        {id: upsell_small, group: upsell, price: {value: 1, currency: USD}, content: {coins: {base: 100}}},
        {id: frequency_small, group: frequency, price: {value: 1, currency: USD}, content: {coins: {base: 200}}}]})");
    expectAnswers("link/paymentproduct, group: coins", {{"", "hide"}});
    run("{type: action/updateproducts}");
    expectAnswers("link/paymentstatus", {{"parameter: isInProgress", "show"}});
    runUntil([this] { return !offline.environment.payments().isInProgress(); });
    // Handles the events that are still queued when the request ends, so that the links answer
    // from the finished state.
    EventsQueue::instance().processAll();
    expectAnswers("link/paymentstatus", {{"parameter: isInProgress", "hide"}});

    // The full number is base plus extra, 500 + 100 = 600. Images and texts are numbered from 1,
    // so visualIndex 1 uses pack2. The price text is not the value in the reply: products valued
    // at 1 there show '$0.99', '$1.99' or '$2.99'.
    expectAnswers("link/paymentproduct, group: coins, tag: best",
                  {{"parameter: baseNum", "50"},
                   {"parameter: hasExtraNum", "hide"},
                   {"parameter: price", "'$0.99'"},
                   {"parameter: hasTag", "hide"},
                   {"visualIndex: 1, parameter: baseNum", "500"},
                   {"visualIndex: 1, parameter: hasExtraNum", "show"},
                   {"visualIndex: 1, parameter: extraNum", "100"},
                   {"visualIndex: 1, parameter: fullNum", "600"},
                   {"visualIndex: 1, parameter: hasTag", "show"},
                   {"visualIndex: 1, parameter: image", "'ui_payments_pack2'"},
                   {"visualIndex: 1, parameter: text", "'texts_ui_payments_product_coins_2'"},
                   {"visualIndex: 2", "hide"}});
    expectAnswers("link/starterpack", {{"parameter: price", "'$1.99'"}, {"parameter: isReady", "true"}});
    expectAnswers("link/starterpackreward", {{"parameter: num", "9"}, {"index: 1", "hide"}});

    // The products are loaded by now, but without an offer from the server nothing is active and
    // there is no timer.
    expectAnswers("link/purchaseoffer", {{"parameter: isActive", "hide"}, {"parameter: timer", "timer:none"}});
    const auto offers = items.make<PurchaseOffers>(
        "{id: 4, bit: true, frequencyBonusCoinsPercent: 20, timeTo: 900, duration: 400}", "{active: true}");
    world.purchaseOffers().updateAgent(*offers);
    expectAnswers("link/purchaseoffer", {{"parameter: isActive", "show"}, {"parameter: timer", "timer:400..900"}});
    // The bonus is a share of the base coins: 50 percent of 100 gives 50. The percentage comes
    // from the shared configuration, not from the offer item.
    expectAnswers("link/upselllot", {{"", "show"},
                                     {"index: 1", "hide"},
                                     {"parameter: baseCoins", "100"},
                                     {"parameter: hasBonusCoins", "show"},
                                     {"parameter: bonusCoins", "50"},
                                     {"parameter: bonusCoinsPercent", "50"},
                                     {"parameter: price", "'$2.99'"},
                                     {"parameter: image", "'ui_payments_pack1'"},
                                     {"parameter: text", "'texts_ui_payments_product_coins_1'"},
                                     {"parameter: hasItems", "show"},
                                     {"parameter: firstItemIcon40", "'small2'"},
                                     {"parameter: firstItemIcon56", "'icon2'"},
                                     {"parameter: firstItemIcon80", "'large2'"},
                                     {"parameter: firstItemName", "'name2'"},
                                     {"parameter: firstItemNum", "3"}});
    // This lot takes its percentage from the offer item instead: 20 percent of 200 gives 40.
    expectAnswers("link/frequencylot", {{"parameter: baseCoins", "200"},
                                        {"parameter: bonusCoins", "40"},
                                        {"parameter: bonusCoinsPercent", "20"},
                                        {"parameter: price", "'$1.99'"}});
    // A player who has paid before sees the dearest product first.
    expectAnswers("link/paymentproduct, group: coins", {{"parameter: baseNum", "500"}});
}

TEST_F(OnlineBindings, ProfilesAreShownWhenMoreThanOneIsWorthKeeping) {
    describe("window_remap_transaction_sync", "{}");
    describe("window_remap_selection", "{}");
    TestResources::text("nobody", "Somebody");
    // Three profiles come back, yet index 2 is hidden below, so one of them is left out. Nina is
    // second in the reply and first in the list, which means that an index does not point straight
    // into the reply.
    answerWith("remapCreateTransaction", R"({transactionId: t, profiles: [
        {idHex: '1', profile: {additional: {level: 1}}},
        {idHex: '2', profile: {name: Nina, avatar: face, additional: {level: 3, fish: 5, coins: 6}}},
        {idHex: '3', profile: {additional: {level: 4}}}]})");
    expectAnswers(
        "link/remap",
        {{"parameter: isReady", "hide"}, {"parameter: hasOpenedTransaction", "hide"}, {"parameter: isLinked", "hide"}});
    // The choice of account has to be in place before the remap starts, as the action and the wait
    // below leave no moment to give it.
    offline.panel.answers = {"Account 2"};
    run("{type: action/startremap}");
    runUntil([this] { return offline.environment.remapper().hasOpenedTransaction(); });

    expectAnswers("link/remap", {{"parameter: hasOpenedTransaction", "show"}});
    // A profile without a name takes the text of defaultNameRes, here 'Somebody'. The avatar has
    // no such fallback and stays empty.
    expectAnswers("link/remapprofile, defaultNameRes: nobody", {{"index: 2", "hide"},
                                                                {"parameter: avatar", "'face'"},
                                                                {"parameter: name", "'Nina'"},
                                                                {"parameter: level", "3"},
                                                                {"parameter: fish", "5"},
                                                                {"parameter: coins", "6"},
                                                                {"index: 1, parameter: name", "'Somebody'"},
                                                                {"index: 1, parameter: avatar", ""}});
}

} // namespace quintfell
