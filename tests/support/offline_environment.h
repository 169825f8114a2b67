#pragma once

#include "environment/environment.h"
#include "environment/settings/locale.h"
#include "platform/services/phone_services.h"
#include "tests/support/scripted_panel.h"
#include "tests/support/temporary_folder.h"

namespace quintfell {

// An environment that never logs on, for a world in a test: it knows no products and no friends.
struct OfflineEnvironment {
    static EnvironmentSettings settingsIn(const std::filesystem::path& folder) {
        Locale::initializeStatic({"en"}, {"en"}, "en");
        return {folder, folder, {}};
    }

    TemporaryFolder folder;
    ScriptedPanel panel;
    PhoneServices services{panel, CONTENT_FOLDER, folder.path()};
    LocalStorage playerInfo{"player_info", folder.path()};
    Environment environment{settingsIn(folder.path()), services, playerInfo};
};

} // namespace quintfell
