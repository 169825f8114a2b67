#pragma once

#include "app/states/overlay.h"
#include "core/events/subscription.h"
#include "core/reports/status_code.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

class Application;
class IFileStorage;
class LoadingScreen;
struct EvLoginOverlayComplete;
struct EvLoginOverlayError;

// Decides which screen state is current. Normally expansion, preload, login and gameplay follow each other. The loading
// screen covers the first two, while the environment logs on. The login begins when expansion, preload and log-on are
// complete.
class ScreenFlow {
public:
    // The milliseconds after a return to the foreground in which a lost connection is renewed without an error screen.
    static constexpr std::int64_t SILENT_REACTIVATION_TIMEOUT = 10'000;

    explicit ScreenFlow(Application& application);
    ~ScreenFlow();

    void start();
    void close();

    IOverlay& overlay() { return *m_overlay; }

    // The error screen appears with the next call of showDueErrors(), at the beginning of a frame.
    void stateError(StatusCode code);
    void showDueErrors();

    void onResize(Size stage);
    void onActivate(bool active);

private:
    struct LogonResult {
        bool success;
        StatusCode statusCode;
    };

    template <class Event, class Handler>
    void on(Handler handler);
    void followEvents();
    void hurryStart();

    void stateLoading();
    void onExpansionOverlayComplete(bool success);
    void onPreloadOverlayComplete(bool success);
    void tryStartLogin();
    void stateLogin(bool autologinAllowed);
    void onStartLogon(bool initialize);
    void onLoginOverlayComplete(const EvLoginOverlayComplete& login);
    void onLoginOverlayError(const EvLoginOverlayError& failure);
    void onGameplayOverlayReady();
    void onConnectionLost();
    void finishLoadingScreenIfAny(bool success);

    void changeOverlay(std::unique_ptr<IOverlay> next);
    template <class Overlay>
    bool isIn() const {
        return dynamic_cast<const Overlay*>(m_overlay.get()) != nullptr;
    }

    Application& m_application;
    std::unique_ptr<IOverlay> m_overlay = std::make_unique<DummyOverlay>();
    std::unique_ptr<LoadingScreen> m_loadingScreen;
    std::shared_ptr<IFileStorage> m_expansion;
    bool m_expansionComplete = false;
    bool m_preloadComplete = false;
    std::optional<LogonResult> m_logonResult; // result of the last log-on; stays set after the login
    std::vector<StatusCode> m_dueErrors;
    bool m_isActive = true;
    std::optional<std::int64_t> m_reactivationTimestamp;
    std::vector<Subscription> m_subscriptions;
    Subscription m_hurry;
};

} // namespace quintfell
