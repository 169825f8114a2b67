#pragma once

#include "core/events/signal.h"

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

class LocalStorage;

// What the interface needs of the floors above and beside it. The application hands it in, whole.
struct UIHost {
    // Ways out of the error screen.
    std::function<bool()> canReloadGame;
    std::function<void()> reloadGame;
    std::function<void()> relogon;
    std::function<void()> showAppStore;
    std::function<void()> crashApp;
    std::function<void()> exitApp;

    // What the web service offers.
    std::function<bool()> canSendSocialRequests;
    std::function<bool()> canShare;
    std::function<bool()> canRemap;

    // False when the line holds no command.
    std::function<bool(std::string_view line)> postConsoleCommand;

    std::function<int(std::string_view group)> countProductsInGroup;
    std::function<IObservable&()> productsChanged;

    std::function<LocalStorage&()> playerInfo;
};

} // namespace quintfell
