#include "app/application.h"
#include "core/text/string_utils.h"
#include "environment/shop/payments.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "world/world.h"

namespace quintfell {

using Interruptions = Playthrough;

// Replaces the log, and throws an exception where a line with this beginning is written.
class Tripwire final : public ILoggerSink {
public:
    explicit Tripwire(std::string_view line) : m_line(line) { Logger::connect(this); }
    ~Tripwire() override { Logger::connect(nullptr); }

    void write(std::string_view message, MessageLevel) override {
        if (message.starts_with(m_line))
            throw std::runtime_error("tripped");
    }
    std::vector<std::string> getLastMessages(int) const override { return {}; }

private:
    std::string_view m_line;
};

TEST_F(Interruptions, AFatalErrorIsReportedWithoutSecretsAndEndsTheGame) {
    start();
    Payments& payments = application().environment().payments();
    waitUntil("the shop", [&] { return payments.findProductById("coins_small") && !payments.isInProgress(); });
    payments.buy(payments.findProductById("coins_small"));
    tap("Buy");
    see(window("window_payments_success"));

    expectComplaint("[Error level 1]");
    expectComplaint("[Error level 2]");
    for (const char* details : {"a hiccup", "another hiccup"})
        ErrorHandler::nonFatalError({}, details, true);
    for (const char* what : {"the yarn has snapped", "and again"})
        EventsQueue::instance().callLater([what] { throw std::runtime_error(what); });
    see("What a tangle");
    step("fatal");

    const std::vector<Value> reports = sandbox().web.callsOf("utilSendWebReport");
    ASSERT_EQ(reports.size(), 2u);
    std::string text;
    for (const Value& report : reports)
        for (const std::string& line : StringUtils::splitMultiline(report["message"].text()))
            if (line.find("[WebMethods]") == line.npos) // the sandbox's lines, which only the log of a test has
                text += line + "\n";
    for (const char* part : {"the yarn has snapped", "\nConsole Init:\n", "[GameplayOverlay][run]"})
        EXPECT_NE(text.find(part), text.npos) << part;
    ASSERT_EQ(player().receipts.size(), 1u);
    for (const std::string& secret : {player().keys.at("login"), player().receipts.begin()->first,
                                      application().environment().localData().getClientApiTokenOrNull().value(),
                                      application().environment().localData().getDeviceIdentifierOrNull().value()})
        EXPECT_EQ(text.find(secret), text.npos) << secret;

    tap("Close the game");
    EXPECT_EQ(exitCode(), -1);
}

TEST_F(Interruptions, AnExceptionBetweenTwoScreensLeadsToTheErrorScreen) {
    for (const char* line : {"[LoginOverlay][done]", "[GameplayOverlay][run]"}) {
        launch();
        waitUntil("the log-in", [this] { return wasLogged("[Connection][Connect]"); });
        const Tripwire tripwire(line);
        tap("Close the game");
        EXPECT_EQ(exitCode(), -1) << line;
    }
}

TEST_F(Interruptions, AnExceptionWhileTheErrorScreenComesEndsTheGame) {
    start();
    const Tripwire tripwire("[ErrorOverlay][run]");
    ErrorHandler::fatalError("the yarn has snapped");
    frames();
    EXPECT_EQ(exitCode(), -1);
}

TEST_F(Interruptions, AnErrorBeforeTheLogOnReachesTheTerminalAtOnceAndTheServiceLater) {
    expectComplaint("too early");
    nextLaunch().preparePhone = [this](PhoneServices&) {
        EventsQueue::instance().callLater([this] {
            ErrorHandler::nonFatalError({}, "too early", true);
            EXPECT_TRUE(wasLogged("too early"));
            EXPECT_FALSE(wasLogged("[Error level 1]"));
        });
    };
    start();
    EXPECT_EQ(sandbox().web.callsOf("utilSendWebReport").size(), 1u);
}

TEST_F(Interruptions, ALostConnectionIsNewsUnlessThePlayerHasJustComeBack) {
    allowComplaint("[Connection]");
    start();
    const Ref<World> before = world();
    leaveApp();
    stopSandbox();
    startSandbox();
    pass(1min);
    returnToApp();
    waitUntil("a new log-in", [&] { return !before; });
    pass(10s);
    waitForGame();

    stopSandbox();
    see("Lost the thread");
    startSandbox();
    tap("Try again");
    waitForGame();
}

TEST_F(Interruptions, TheGameEndsInTheBackground) {
    start();
    leaveApp();
    pass(239s);
    EXPECT_FALSE(exitCode());
    pass(2s);
    EXPECT_EQ(exitCode(), 0);
}

TEST_F(Interruptions, TheBackKeyAsksBeforeLeaving) {
    start();
    back();
    step("asked");
    tap("Stay");
    seeNo("Leaving already?");
    back();
    see("Leaving already?");
    back();
    seeNo("Leaving already?");
    back();
    tap("Leave");
    EXPECT_EQ(exitCode(), 0);
}

TEST_F(Interruptions, QuestionsOfThePhoneComeOneAfterTheOther) {
    start();
    std::vector<std::size_t> answers;
    const auto ask = [&](const Question& question) {
        return application().questions().ask(question, [&](std::size_t button) { answers.push_back(button); });
    };
    Subscription withdrawn = ask({"Never mind", {"OK"}});
    const Subscription first = ask({"Who are you?\nThis network is make-believe.", {"Ann", "Ben", "Cancel"}});
    const Subscription second = ask({"Send it?", {"Send", "Cancel"}});
    see("Never mind");
    withdrawn.end();
    step("question");
    tap("Ben");
    see("Send it?");
    back();
    pass(1s);
    EXPECT_EQ(answers, (std::vector<std::size_t>{1, 1}));
    EXPECT_FALSE(sees("Send it?") || sees("Leaving already?"));
}

TEST_F(Interruptions, ALogOnThatSucceedsWhileTheErrorScreenComesLeadsIntoTheGame) {
    start();
    application().flow().stateError(StatusCode::E_ERROR);
    application().environment().startInitialize();
    frames();
    waitForGame();
}

} // namespace quintfell
