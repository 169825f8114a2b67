#include "core/serialization/json.h"
#include "environment/logon/environment_user_info.h"
#include "environment/social/social_request_selection.h"
#include "environment/social/socials.h"
#include "tests/environment/environment_fixture.h"
#include "tests/support/test_resources.h"

namespace quintfell {

class SocialTest : public EnvironmentFixture {
protected:
    void SetUp() override {
        for (const char* config : {"conf_social_request_gift", "conf_social_request_default"})
            TestResources::description(config, ValueMap{{"facebookRequestText", "request"}});
        TestResources::text("texts_export_request", "Come and play");
        ASSERT_EQ(logOn(), "on");
    }

    SocialRequestDispatcher& requests() { return environment().socials().requests(); }

    Recipients refresh(std::string_view type) {
        requests().debug_refreshRecipients(type);
        runUntil([&] { return !requests().isRefreshingRecipients(type); });
        return requests().findRecipients(type) ? *requests().findRecipients(type) : Recipients();
    }

    // Sends a request and returns the analytics events until no recipient is pending.
    std::vector<std::string> send(std::string_view type, const Recipients& recipients) {
        requests().send(type, recipients);
        EXPECT_TRUE(requests().recipientIsPending(type, recipients.back()));
        runUntil([&] { return !requests().recipientIsPending(type, recipients.back()); });
        return std::exchange(m_reports.analytics, {});
    }
};

TEST_F(SocialTest, AGiftReachesAFriendWhoThenLeavesTheList) {
    const Recipients friends = refresh("gift");
    ASSERT_GE(friends.size(), 2);
    const RecipientPtr& chosen = friends[1];
    EXPECT_THAT(chosen->name, StartsWith(chosen->shortName + " "));
    EXPECT_EQ(chosen->gameId.value(), chosen->data["number"].number());

    m_panel.answers = {"Send"};
    requests().send("gift", {chosen});
    runUntil([&] { return m_reports.analytics.size() >= 3; });
    EXPECT_THAT(m_reports.analytics,
                ElementsAre("social:request:start:gift 1", "social:request:complete:gift 1", "game:gifts:send 1"));
    EXPECT_THAT(m_panel.asked, ElementsAre(HasSubstr("Come and play")));
    EXPECT_EQ(awaitCall("invitationCompleteRequest"), Value(ValueMap{{"request", "gift"},
                                                                     {"result", Value::List{chosen->socialToken}},
                                                                     {"recipients", Value::List{chosen->data}}}));
    EXPECT_EQ(requests().findRecipients("gift")->size(), friends.size() - 1);
    EXPECT_THAT(*requests().findRecipients("gift"), Not(Contains(chosen)));
}

TEST_F(SocialTest, EndlessNamesFromTheWebServiceAreCutBetweenTwoLetters) {
    const std::string kept(199, 'a');
    const ValueMap person{{"name", kept + "é" + std::string(20'000, 'a')}};
    answerWith("invitationGetRequestRecipients", writeJson(ValueMap{{"recipients", Value::List{person}}}));
    const RecipientPtr recipient = refresh("default").at(0);
    EXPECT_EQ(recipient->name, kept);
    EXPECT_EQ(recipient->shortName, kept);
    EXPECT_EQ(EnvironmentUserInfo(ValueMap{{"profile", person}}).name, kept);
}

TEST_F(SocialTest, DialogsTakeFiftyAtATimeAndThoseBeforeACancelCount) {
    Value::List many;
    for (int number = 0; number < 120; ++number)
        many.emplace_back(ValueMap{{"name", "Ann"}, {"recipient", concat("r", number)}});
    answerWith("invitationGetRequestRecipients", writeJson(ValueMap{{"recipients", many}}));
    const Recipients all = refresh("default");
    m_panel.answers = {"Send", "Cancel"};
    EXPECT_THAT(send("default", all),
                ElementsAre("social:request:start:default 120", "social:request:complete:default 50",
                            "social:request:cancel:default 70"));
    const Value::List reached = awaitCall("invitationCompleteRequest")["result"].list();
    ASSERT_EQ(reached.size(), 50);
    EXPECT_EQ(reached[49], all[49]->socialToken);

    const Recipients rest = *requests().findRecipients("default");
    EXPECT_EQ(rest, Recipients(all.begin() + 50, all.end()));
    const std::pair<const char*, const char*> cases[] = {
        {"error_code=4201", "cancel"}, {"error_code=100", "error"}, {"no variables", "error"}};
    for (const auto& [params, end] : cases) {
        services().social.trouble.dialogParams = params;
        m_panel.answers = {"Send"};
        EXPECT_THAT(send("default", rest),
                    ElementsAre("social:request:start:default 70", concat("social:request:", end, ":default 70")));
    }
    EXPECT_EQ(*requests().findRecipients("default"), rest);
}

TEST_F(SocialTest, TheListIsAskedForEveryTenMinutesAndOutlivesBadReplies) {
    const std::string method = "invitationGetRequestRecipients";
    m_web.mishaps[method] = {.staysSilent = true, .times = 1};
    requests().touchRecipients("gift");
    awaitCall(method);
    m_clock.nextFrame(599'999);
    requests().touchRecipients("gift");
    EXPECT_THAT(m_reports.web, IsEmpty());
    m_clock.nextFrame(1);
    requests().touchRecipients("gift");
    EXPECT_THAT(m_reports.web, ElementsAre(StartsWith("INVITATION_RECIPIENTS_TIMEOUT\ntimestamp=")));
    runUntil([&] { return requests().findRecipients("gift"); });
    EXPECT_EQ(m_web.callsOf(method).size(), 2);

    const Recipients friends = *requests().findRecipients("gift");
    wait();
    int changes = 0;
    const Subscription changed = requests().listChanged("gift").addObserver([&] { ++changes; });
    answerWith(method, R"({"recipients": [{"name": "Ann"}, {"recipient": "nameless"}]})");
    EXPECT_EQ(refresh("gift"), friends);
    EXPECT_THAT(m_reports.web.back(), StartsWith("RESPONSE_PARSE_ERROR\nSocial request recipients ("));
    m_web.mishaps[method] = {.result = "E_ERROR"};
    EXPECT_EQ(refresh("gift"), friends);
    EXPECT_EQ(changes, 2);
}

TEST_F(SocialTest, AfterAFailureTheNextTouchAsksAgain) {
    m_web.mishaps["invitationGetRequestRecipients"] = {.status = 503, .times = 1};
    for (int touch = 0; touch < 2; ++touch) {
        requests().touchRecipients("gift");
        runUntil([&] { return !requests().isRefreshingRecipients("gift"); });
    }
    ASSERT_TRUE(requests().findRecipients("gift"));

    m_web.mishaps["invitationCompleteRequest"] = {.status = 503};
    m_panel.answers = {"Send"};
    requests().send("gift", *requests().findRecipients("gift"));
    awaitCall("invitationCompleteRequest");
    waitForReplies();
    requests().touchRecipients("gift");
    EXPECT_TRUE(requests().isRefreshingRecipients("gift"));
}

TEST_F(SocialTest, FriendsOfAFormerAccountAreForgottenAlsoWhenTheyComeLate) {
    refresh("gift");
    requests().debug_refreshRecipients("gift");
    requests().forgetAccount();
    awaitCall("invitationGetRequestRecipients", 2);
    waitForReplies();
    EXPECT_FALSE(requests().findRecipients("gift"));
    requests().touchRecipients("gift");
    runUntil([&] { return requests().findRecipients("gift"); });
}

TEST_F(SocialTest, AStoryIsSharedOnlyWhenItIsCompleteAndThePlayerAgrees) {
    const auto share = [&](const std::string& answer) {
        m_panel.answers = {answer};
        environment().socials().share("cup", {{"{place}", 37}});
        runUntil([&] { return m_reports.analytics.size() + m_reports.web.size() == 2; });
        return std::exchange(m_reports.analytics, {});
    };
    EXPECT_THAT(share("Send"), ElementsAre("social:share:start:cup", "social:share:complete:cup"));
    EXPECT_THAT(m_panel.asked, ElementsAre(HasSubstr("37")));
    EXPECT_THAT(share("Cancel"), ElementsAre("social:share:start:cup", "social:share:cancel:cup"));
    services().social.trouble.dialogParams = "";
    EXPECT_THAT(share("Send"), ElementsAre("social:share:start:cup", "social:share:error:cup"));
    answerWith("sharingGetDescription", R"({"image": "i", "title": "t", "text": "t"})");
    EXPECT_THAT(share("Send"), ElementsAre("social:share:start:cup"));
    EXPECT_THAT(m_reports.web, ElementsAre(StartsWith("RESPONSE_PARSE_ERROR\nSharingDescription (cup): ")));
}

TEST_F(SocialTest, WhatTheServiceDoesNotOfferIsNotStarted) {
    const Recipients friends = refresh("gift");
    EXPECT_TRUE(requests().isAvailable() && environment().socials().canShare() &&
                environment().remapper().isAvailable());
    m_web.methods.otherDescriptors = {
        {"invitationCompleteRequest", {}}, {"sharingGetDescription", {}}, {"remapCompleteTransaction", {}}};
    ASSERT_EQ(logOnAnew(), "on");
    EXPECT_FALSE(requests().isAvailable() || environment().socials().canShare() ||
                 environment().remapper().isAvailable());
    m_log.take();
    requests().send("gift", friends);
    environment().socials().share("cup", {});
    environment().remapper().initiateTransaction();
    EXPECT_THAT(m_log.take(),
                ElementsAre("W [SocialRequestDispatcher][send] action not available",
                            "W [Socials][share] not available", "W [Remapper][initiateTransaction] not available"));
    EXPECT_THAT(m_reports.analytics, IsEmpty());
}

TEST(SocialRequestSelection, FollowsTheTicksAndTellsOnlyOfRealChanges) {
    const Recipients list{std::make_shared<SocialRequestRecipient>(), std::make_shared<SocialRequestRecipient>()};
    SocialRequestSelection selection;
    int changes = 0;
    const Subscription changed = selection.changed().addObserver([&] { ++changes; });
    EXPECT_TRUE(selection.isAllSelected());
    selection.updateAndSelectAll(list);
    for (const int index : {-1, 0, 2})
        selection.toggleSelection(index);
    EXPECT_FALSE(selection.isAllSelected());
    EXPECT_THAT(selection.buildSelectedList(), ElementsAre(list[1]));
    selection.selectNone();
    selection.toggleSelection(0);
    EXPECT_THAT(selection.buildSelectedList(), ElementsAre(list[0]));
    selection.clear();
    EXPECT_FALSE(selection.nonEmpty() || selection.isSelected(list[0]));
    EXPECT_EQ(changes, 5);
}

TEST(SocialRequestSelection, ARefreshedListKeepsTheTicks) {
    const auto listAnew = [] {
        return Recipients{std::make_shared<SocialRequestRecipient>(SocialRequestRecipient{.socialToken = "a"}),
                          std::make_shared<SocialRequestRecipient>(SocialRequestRecipient{.socialToken = "b"})};
    };
    SocialRequestSelection selection;
    selection.updateAndSelectAll(listAnew());
    selection.toggleSelection(0);
    const Recipients list = listAnew();
    selection.updateAndSelectAll(list);
    EXPECT_THAT(selection.buildSelectedList(), ElementsAre(list[1]));
}

} // namespace quintfell
