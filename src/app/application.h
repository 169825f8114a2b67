#pragma once

#include "app/launch.h"
#include "app/question_panel.h"
#include "app/reports.h"
#include "app/screen_flow.h"
#include "app/tools/console.h"
#include "app/tools/toolbox.h"
#include "core/logger/sinks.h"
#include "display/root/igame.h"
#include "environment/environment.h"
#include "platform/services/phone_services.h"
#include "platform/store/local_storage.h"
#include "sound/sound_system.h"
#include "ui/state/ui_globals_cache.h"

#include <array>
#include <exception>
#include <memory>

namespace quintfell {

class Connection;
class Root;

// The game, as the display root sees it. It owns the services that last as long as the program, and passes frames and
// input to the current screen state.
class Application final : public IGame, public Referable {
public:
    // The terminal gets every line of the log. The arguments must outlive the application.
    Application(Root& root, const Launch& launch, ILoggerSink& terminal, SoundOutput& loudspeaker);
    ~Application() override;

    // Ends the screen state and removes all global handlers of the application. The owner must call this before it
    // destroys the application.
    void close();

    // Called with an exception that nothing else has caught. Reports it and shows the error screen. Before the log-on
    // has succeeded, both wait for that. From this call on, the program ends as soon as it goes to the background.
    void onUncaughtError(const std::exception_ptr& thrown);

    void tick() override;
    void onResize(Size stage) override;
    void onMouseMove(Point place) override;
    void onNativeMouseUp(Point pixels) override;
    void onZooming(double factor, Point pivot) override;
    bool takeKeystroke(const Keystroke& keystroke) override;
    void onKeystroke(const Keystroke& keystroke) override;
    void onFullScreen(bool on) override;
    void onActivate(bool active) override;

    // Replaces the connection. Call this after each log-on, because the server's key may not be known earlier. If there
    // is no valid key, logs the reason and returns false.
    bool renewConnection();

    // Ends the present connection after the events that wait have been delivered. A new one that has replaced it by
    // then stays.
    void disconnect();

    // Returns the address of the last attempt to reach the game server, or else the address from the log-on.
    InetAddr serverAddress() const;

    void sendConsoleLog(int firstLines, int lastLines) const { m_reports.sendConsoleLog(firstLines, lastLines); }

    Root& root() { return m_root; }
    DisplayNode& loadingCanvas() { return m_loadingCanvas; }
    const Launch& launch() const { return m_launch; }
    const Console& console() const { return m_console; }
    LogReporter& logReporter() { return m_logReporter; }
    IQuestionPanel& questions() { return m_questions; }
    PhoneServices& phone() { return m_phone; }
    Environment& environment() { return m_environment; }
    ScreenFlow& flow() { return m_flow; }

private:
    UIHost makeHost();

    Root& m_root;
    const Launch& m_launch;
    DisplayNode m_loadingCanvas;
    DisplayNode m_questionCanvas;
    Console m_console;
    LocalStorage m_playerInfo;
    QuestionPanel m_questions;
    PhoneServices m_phone;
    Environment m_environment;
    LogReporter m_logReporter;
    SinkSplitter m_secondarySinks;
    SinkSplitter m_sinks{m_console, m_secondarySinks};
    std::unique_ptr<Connection> m_connection;
    std::array<Subscription, 2> m_unconnected; // log a hint for developers until there is a connection
    UIGlobalsCache m_uiGlobals;
    SoundSystem m_sounds;
    Toolbox m_toolbox{m_root, m_environment};
    ScreenFlow m_flow{*this};
    Reports m_reports;
    Subscription m_exiting;
    Subscription m_screenshots;
};

} // namespace quintfell
