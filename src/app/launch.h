#pragma once

#include "app/loading/loading_progress.h"
#include "environment/environment.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

// What the program is told by whoever starts it.
struct Launch {
    EnvironmentSettings environment;
    std::string dataFolder;        // where the device keeps what it remembers
    std::string startAddress;      // by which the web service has called the game, if it has
    std::string userInfo;          // JSON, for the loading screen
    std::vector<std::string> show; // with these, nobody logs on: the resources that match are shown
    bool hasTouchScreen = false;   // then a long press stands for hovering

    // How far the start has come before there is an application that could show it.
    LoadingProgress loading{LoadingProgress::FACET_MOBILE_ANDROID};

    // For tests: makes the services fail before the game first asks them.
    std::function<void(PhoneServices&)> preparePhone;
};

} // namespace quintfell
