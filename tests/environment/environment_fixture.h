#pragma once

#include "environment/environment.h"
#include "environment/logon/remapper.h"
#include "environment/settings/locale.h"
#include "environment/shop/payment_events.h"
#include "platform/services/phone_services.h"
#include "sandbox/sandbox.h"
#include "tests/environment/heard_reports.h"
#include "tests/environment/matchers.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/run_until.h"
#include "tests/support/scripted_panel.h"
#include "tests/support/server_identity.h"
#include "tests/support/temporary_folder.h"

namespace quintfell {

// Has an environment with the sample options and prices, and the web service of the sandbox.
class EnvironmentFixture : public testing::Test {
protected:
    // One run of the game on the device.
    struct Run {
        Run(IQuestionPanel& panel, const std::filesystem::path& folder, const ValueMap& options)
            : services(panel, CONTENT_FOLDER, folder),
              playerInfo("player_info", folder),
              environment({CONTENT_FOLDER, "client", options}, services, playerInfo) {}

        PhoneServices services;
        LocalStorage playerInfo;
        Environment environment;
    };

    EnvironmentFixture() {
        m_sandbox.game.surprises = {rules::Surprise::GIFTS};
        Locale::initializeStatic({"en-GB"}, {"en"}, "en");
        EventsQueue::instance().processAll(); // removes events of earlier tests
        hear<EvEnviromentInitComplete>([](auto& event) { return event.success ? "on" : getName(event.statusCode); });
        hear<EvStartWebConnect>([](auto& event) { return concat("web connect ", event.initialize); });
        hear<EvPaymentInitiated>([](auto& event) { return "buying " + event.product->id; });
        hear<EvPaymentFinished>(
            [](auto& event) { return (event.success ? "bought " : "failed ") + event.product->id; });
        hear<EvRemapReady>([](auto&) { return "remap ready"; });
        hear<EvRemapComplete>([](auto&) { return "remap complete"; });
        hear<EvRemapCanceled>([](auto&) { return "remap canceled"; });
        hear<EvRemapError>([](auto& event) { return "remap error " + event.error; });
        restart();
    }

    void restart(ValueMap options = {}) {
        options.set("WEB_CONNECT_BASE_URL", m_web.connectUrl());
        m_run.reset();
        m_run = std::make_unique<Run>(m_panel, m_folder.path() / "device", options);
    }

    Environment& environment() { return m_run->environment; }
    PhoneServices& services() { return m_run->services; }

    std::string nextEvent() {
        runUntil([&] { return !m_events.empty(); });
        if (m_events.empty())
            return "none";
        std::string event = std::move(m_events.front());
        m_events.pop_front();
        return event;
    }

    // Logs on as the application does. Returns "on" or the name of the status.
    std::string logOn() {
        environment().startInitialize();
        if (std::string outcome = nextEvent(); outcome != "on" || environment().isLoggedIn())
            return outcome;
        environment().startAutoLogon();
        return nextEvent();
    }

    std::string logOnAnew() {
        restart();
        return logOn();
    }

    // Waits for a call of the web service and returns its parameters. The first call has the number 1.
    Value awaitCall(std::string_view name, std::size_t number = 1) {
        runUntil([&] { return m_web.callsOf(name).size() >= number; });
        return m_web.callsOf(name).at(number - 1);
    }

    void answerWith(const std::string& name, std::string_view response) {
        m_web.mishaps[name] = {.body = concat(R"({"result": "E_OK", "response": )", response, "}")};
    }

    // Lets time pass and handles everything that is due and needs no network.
    void wait(std::int64_t milliseconds = 0) {
        m_clock.nextFrame(milliseconds);
        for (int turn = 0; turn < 3; ++turn) {
            DeviceLoop::instance().run({});
            EventsQueue::instance().processAll();
        }
    }

    // Waits until the game has received all replies of the sandbox.
    void waitForReplies() {
        while (m_sandbox.catchUp())
            EventsQueue::instance().processAll();
    }

    FakeClock m_clock;
    Log m_log;
    HeardReports m_reports;
    TemporaryFolder m_folder;
    Sandbox m_sandbox{
        {.folder = m_folder.path() / "sandbox", .identity = serverSide(), .clientFolder = CONTENT_FOLDER "/conf"}};
    WebService& m_web = m_sandbox.web;
    ScriptedPanel m_panel;
    std::unique_ptr<Run> m_run;
    std::deque<std::string> m_events;

private:
    template <class Event>
    void hear(std::function<std::string(Event&)> describe) {
        m_subscriptions.push_back(EventsQueue::instance().subscribe<Event>(
            [this, describe](Event& event) { m_events.push_back(describe(event)); }));
    }

    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
