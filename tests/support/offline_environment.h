#pragma once

#include "environment/environment.h"
#include "environment/settings/locale.h"
#include "platform/services/phone_services.h"
#include "tests/support/scripted_panel.h"
#include "tests/support/temporary_folder.h"

namespace quintfell {

// An environment for a world in a test. It has no products and no friends, unless the test names a web service in the
// options and logs on.
struct OfflineEnvironment {
    explicit OfflineEnvironment(const ValueMap& options = {}) : environment(settings(options), services, playerInfo) {}

    TemporaryFolder folder;
    ScriptedPanel panel;
    PhoneServices services{panel, CONTENT_FOLDER, folder.path()};
    LocalStorage playerInfo{"player_info", folder.path()};
    Environment environment;

private:
    EnvironmentSettings settings(const ValueMap& options) const {
        Locale::initializeStatic({"en"}, {"en"}, "en");
        return {folder.path(), folder.path(), options};
    }
};

} // namespace quintfell
