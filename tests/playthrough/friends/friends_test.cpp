#include "core/console/console_events.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "core/text/user_id.h"
#include "environment/environment.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "world/world.h"

#include <set>

namespace quintfell {

class Befriending : public Playthrough {
protected:
    using Numbers = std::multiset<int>;

    static constexpr const char* RECIPIENTS = "invitationGetRequestRecipients";
    static constexpr const char* COMPLETE = "invitationCompleteRequest";

    Befriending() { sandbox().game.surprises = {rules::Surprise::GIFTS}; }

    void startAndDecline() {
        start();
        tap("Not now");
        seeNo(window("window_gifts_send"));
    }

    void leaveGift(std::int64_t sender, const char* goods, int num) {
        arrange([=](rules::Turn& turn) {
            rules::Item& box = turn.home.add(HomeItemType::debug_giftBox);
            box.num1 = rules::packedTypeOf(goods);
            box.num2 = num;
            box.num3 = sender;
        });
    }

    // Returns the people whom the game has reported as reached, by the numbers that the web service gave them.
    Numbers reached() {
        pass(1s);
        Numbers numbers;
        for (const Value& call : sandbox().web.callsOf(COMPLETE))
            for (const Value& recipient : call["recipients"].list())
                numbers.insert(static_cast<int>(recipient["number"].number()));
        return numbers;
    }

    // Drags the list that contains this row to its end.
    void scrollToEnd(const Target& row) {
        const Point place = placeOf(row);
        for (int drags = 0; drags < 3; ++drags)
            drag(place, place - Point{0, 150});
    }

    void expectFromTopToBottom(std::initializer_list<std::string> names) {
        double above = 0;
        for (const std::string& name : names)
            EXPECT_LT(std::exchange(above, placeOf(name).y), placeOf(name).y) << name;
    }
};

TEST_F(Befriending, TheListIsRankedAndAFriendFarDownGetsAGift) {
    startAndDecline();
    tap("Friends");
    step("friends");
    expectFromTopToBottom({"Barnaby Quillfeather-Smythe", "Juniper Moss", "Ida Puddlefoot", "Otto Crumble"});
    scrollToEnd("Otto Crumble");
    see("That's you");
    step("friends_scrolled");
    expectFromTopToBottom({"Wren Tumbleby", "Hazel Pennywhistle", player().name});

    const Target hazelsGift = Target("Gift").near("Hazel Pennywhistle");
    tap(hazelsGift);
    tap("Cancel");
    EXPECT_EQ(reached(), Numbers{});

    tap(hazelsGift);
    see(containing("a little something for your cats"));
    step("question");
    tap("Send");
    EXPECT_EQ(reached(), Numbers{1001});
    step("friend_has_gift");
    tap(Target("Sent").near("Hazel Pennywhistle"));
    pass(1s);
    EXPECT_FALSE(sees("Cancel"));
}

TEST_F(Befriending, GiftsThatWaitAreCollectedAndSomeSentBack) {
    leaveGift(1004, "fish", 1234567);
    leaveGift(1002, "coins", 2);
    leaveGift(1003, "bandage", 1);
    leaveGift(1001, "coins", 3);
    start();
    see("Barnaby Quillfeather-Smythe");
    step("inbox");
    EXPECT_FALSE(sees(window("window_gifts_send")));
    scrollTo("×3");
    const int coins = player().held("coins");
    tap("Collect all");
    step("gifts fly to their counters", 800ms);
    EXPECT_FALSE(sees(window("window_gifts_send")));
    see(window("window_gifts_send"));
    EXPECT_EQ(player().held("coins"), coins + 5);

    tap("Juniper Moss");
    tap("Otto Crumble");
    tap("Ida Puddlefoot");
    tap("Otto Crumble");
    step("send");
    tap(picture("ui_icon_gift").in("window_gifts_send"));
    tap("Send");
    EXPECT_EQ(reached(), (Numbers{1001, 1002, 1004, 1005}));
    seeNo(picture("ui_icon_gift"));
}

TEST_F(Befriending, AFriendWhoHasHadAGiftIsOfferedAgainOnlyAfterSendingOne) {
    start();
    tap(picture("ui_icon_gift").in("window_gifts_send"));
    tap("Send");
    EXPECT_EQ(reached().size(), 6);
    stopSandbox();
    startSandbox();
    start();
    pass(2s);
    EXPECT_FALSE(sees(window("window_gifts_send")));

    pass(4min);
    std::set<int> senders;
    for (const auto& [id, item] : player().home.items)
        if (item.type == HomeItemType::debug_giftBox)
            senders.insert(static_cast<int>(item.num3));
    start();
    tap("Collect all");
    tap(picture("ui_icon_gift").in("window_gifts_send"));
    tap("Send");
    EXPECT_EQ(reached(), Numbers(senders.begin(), senders.end()));
}

TEST_F(Befriending, AHintWaitsUntilTheInboxHasClosed) {
    sandbox().game.surprises.insert(rules::Surprise::HINTS);
    leaveGift(1002, "coins", 2);
    start();
    pass(3s);
    EXPECT_FALSE(sees(window("window_hint_dialog")));
    tap("Collect all");
    see(window("window_hint_dialog"));
}

TEST_F(Befriending, AGiftComesNowAndThenAndWaitsUntilItIsCollected) {
    startAndDecline();
    EXPECT_FALSE(sees(picture("ui_icon_gift")));
    pass(4min);
    step("gift_has_come");
    tap(picture("ui_icon_gift"));
    see("Collect all");
    back();
    seeNo("Collect all");

    tap(picture("ui_icon_gift"));
    tap("Collect all");
    tap(picture("ui_icon_gift").in("window_gifts_send"));
    tap("Cancel");
    EXPECT_EQ(reached(), Numbers{});
    seeNo(picture("ui_icon_gift"));
}

TEST_F(Befriending, OfManyFriendsEightAreOfferedAndSendersAreAmongThem) {
    Value::List many;
    for (int number = 2000; number < 2040; ++number)
        many.emplace_back(ValueMap{{"name", concat("Friend ", number)},
                                   {"recipient", concat("r", number)},
                                   {"gameIdHex", userIdToHex(number)}});
    sandbox().web.mishaps[RECIPIENTS] = {
        .body = writeJson(ValueMap{{"result", "E_OK"}, {"response", ValueMap{{"recipients", many}}}})};
    for (const int sender : {2007, 2021, 2039})
        leaveGift(sender, "fish", 10);
    start();
    tap("Collect all");
    for (const char* sender : {"Friend 2007", "Friend 2021", "Friend 2039"})
        see(sender);
    step("send_full");
    tap(picture("ui_icon_gift").in("window_gifts_send"));
    see(containing("Send this to 8 friends?"));
}

TEST_F(Befriending, FriendsWhoAreKnownLateOpenNoWindow) {
    sandbox().web.mishaps[RECIPIENTS] = {.staysSilent = true, .times = 1};
    start();
    see(picture("ui_sync_paw"));
    step("waiting_for_friends", 0s);
    pass(4s);
    EXPECT_FALSE(sees(picture("ui_sync_paw")));
    EvConsoleCommand::post("socialRecipients gift");
    waitUntil("the friends", [&] { return wasLogged("Otto Crumble"); });
    pass(1s);
    EXPECT_FALSE(sees(window("window_gifts_send")));
}

TEST_F(Befriending, AfterANewLogInTheFriendsAreAskedForAgainAndTheFormerOnesNotOffered) {
    startAndDecline();
    world().environment().relogon();
    tap("Not now");
    EXPECT_EQ(sandbox().web.callsOf(RECIPIENTS).size(), 2);

    sandbox().web.mishaps[RECIPIENTS] = {.result = "E_ERROR"};
    expectComplaint("[refreshRecipients] failed");
    world().environment().relogon();
    waitUntil("the refusal", [&] { return wasLogged("[refreshRecipients] failed"); });
    pass(2s);
    EXPECT_FALSE(sees("Not now"));
}

TEST_F(Befriending, SomeAreInvitedAndThenTheRest) {
    startAndDecline();
    const auto openInvitations = [&] {
        tap("Friends");
        tap("Invite friends");
        see(window("window_invite"));
    };
    openInvitations();
    see("Clear all");
    step("invite");
    expectFromTopToBottom({"Clara Dewberry", "Felix Oakhurst", "Nell Sparrow", "Pip Marigold"});
    tap("Invite");
    see(containing("Send this to 5 friends?"));
    tap("Cancel");
    EXPECT_EQ(reached(), Numbers{});

    tap("Clear all");
    step("nobody_ticked");
    tap("Invite");
    pass(1s);
    EXPECT_FALSE(sees("Send"));
    tap("Felix Oakhurst");
    tap("Felix Oakhurst");
    tap("Invite");
    pass(1s);
    EXPECT_FALSE(sees("Send"));
    tap("Felix Oakhurst");
    scrollTo("Rosa Winterbourne");
    tap("Rosa Winterbourne");
    see("Select all");
    step("invite_two");
    for (const char* answer : {"Cancel", "Send"}) {
        tap("Invite");
        see(containing("Send this to 2 friends?"));
        tap(answer);
    }
    see("Thank you!");
    step("thanks");
    tap("OK");
    EXPECT_EQ(reached(), (Numbers{1, 4}));

    tap("Invite");
    tap("Send");
    tap(Target("OK").in("window_invited"));
    EXPECT_EQ(reached(), (Numbers{0, 1, 2, 3, 4}));
    see(containing("nobody to invite"));
    step("invite_nobody");
    tap("OK");
    seeNo(window("window_invite"));
    openInvitations();
    see(containing("nobody to invite"));
}

TEST_F(Befriending, TheConsoleMakesUpFriendsAndTheirGifts) {
    startAndDecline();
    EvConsoleCommand::post("mock friends");
    tap("Friends");
    expectFromTopToBottom({"Ben Appleyard", "Abby Thornfield", "Dan Fairweather"});
    back();
    seeNo(window("window_friends"));
    EvConsoleCommand::post("mock gifts");
    tap(picture("ui_icon_gift"));
    scrollToEnd("Cora Whitlow");
    see("Greta Lindqvist");
}

TEST_F(Befriending, AHigherLevelMovesThePlayerUp) {
    startAndDecline();
    arrange([](rules::Turn& turn) { turn.set("exp", 1000); });
    tap("Friends");
    expectFromTopToBottom({"Barnaby Quillfeather-Smythe", player().name, "Juniper Moss"});
}

} // namespace quintfell
