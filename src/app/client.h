#pragma once

#include "app/launch.h"
#include "display/root/root.h"

#include <exception>
#include <optional>

namespace quintfell {

class Application;
class ILoggerSink;
class SoundOutput;

// One run of the game in a window. It chooses the language and checks the device. Then the display root starts the
// application, or shows that the device can't run the game. The owner calls root().frame() for each frame.
class Client {
public:
    // The terminal gets the application's log. The window, the terminal and the loudspeaker must outlive the client.
    Client(Launch launch, Window& window, ILoggerSink& terminal, SoundOutput& loudspeaker);
    ~Client();

    Root& root() { return m_root; }

    // Null until the application has started, and on a device that can't run the game.
    Application* application() const { return m_application.get(); }

    // Passes the exception to the application, or throws it again if there is no application.
    void onUncaughtError(const std::exception_ptr& thrown);

    // Empty until the player or the game ends the program.
    std::optional<int> exitCode() const { return m_exitCode; }

private:
    std::unique_ptr<IGame> makeGame(ILoggerSink& terminal, SoundOutput& loudspeaker);
    void onWindowClosed();

    Launch m_launch;
    bool m_isCompatible;
    Root m_root;
    Ref<Application> m_application;
    std::optional<int> m_exitCode;
    Subscription m_windowClosed;
    Subscription m_exitWanted;
};

} // namespace quintfell
