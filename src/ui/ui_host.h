#pragma once

#include "core/events/signal.h"

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

class LocalStorage;

// The functions that the interface needs from other libraries. The application must set all of them.
struct UIHost {
    // For the buttons of the error screen and of the exit confirmation.
    std::function<bool()> canReloadGame;
    std::function<void()> reloadGame;
    std::function<void()> relogon;
    std::function<void()> showAppStore;
    std::function<void()> crashApp;
    std::function<void()> exitApp;

    // The features that the web service offers.
    std::function<bool()> canSendSocialRequests;
    std::function<bool()> canShare;
    std::function<bool()> canRemap;

    // Returns false if the line contains no command.
    std::function<bool(std::string_view line)> postConsoleCommand;

    std::function<int(std::string_view group)> countProductsInGroup;
    std::function<IObservable&()> productsChanged;

    std::function<LocalStorage&()> playerInfo;
};

} // namespace quintfell
