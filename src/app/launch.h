#pragma once

#include "app/loading/loading_progress.h"
#include "environment/environment.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

// The settings with which the program is started.
struct Launch {
    EnvironmentSettings environment;
    std::string dataFolder;        // the folder for the game's permanent data on this device
    std::string startAddress;      // the address that opened the game; empty for a normal start
    std::string userInfo;          // JSON with links for the loading screen
    std::vector<std::string> show; // patterns; if there are any, only shows the resources that match
    bool hasTouchScreen = false;   // if true, a long press counts as hovering too

    // The progress of the start until the application exists and can show it.
    LoadingProgress loading{LoadingProgress::FACET_MOBILE_ANDROID};

    // For tests: called before the first screen state begins, for example to make a service fail. The environment has
    // already started the services by then.
    std::function<void(PhoneServices&)> preparePhone;
};

} // namespace quintfell
