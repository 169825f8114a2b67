#pragma once

#include "app/launch.h"
#include "display/root/root.h"

#include <exception>
#include <optional>

namespace quintfell {

class Application;
class ILoggerSink;
class SoundOutput;

// One run of the game in a window: it chooses the language, looks at the device, and has the display root start the
// application, or say that the device won't do. Whoever owns it gives the root its frames.
class Client {
public:
    // The terminal gets every line of the log. It, the window and the loudspeaker outlive the client.
    Client(Launch launch, Window& window, ILoggerSink& terminal, SoundOutput& loudspeaker);
    ~Client();

    Root& root() { return m_root; }

    // None before the first frame, and on a device that can't run the game.
    Application* application() const { return m_application.get(); }

    // Throws it on while there is no application to report it.
    void onUncaughtError(const std::exception_ptr& thrown);

    // There is one once the player or the game wants the program to end.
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
