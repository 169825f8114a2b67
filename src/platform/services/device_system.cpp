#include "platform/services/device_system.h"

#include "core/text/concat.h"
#include "core/text/url_variables.h"
#include "platform/device/device_compability_test.h"
#include "platform/window/window.h"

#include <SDL.h>
#include <curl/curl.h>
#include <sys/utsname.h>

namespace quintfell {

#ifdef NDEBUG
static constexpr bool IS_CHECKED_BUILD = false;
#else
static constexpr bool IS_CHECKED_BUILD = true;
#endif

std::string DeviceSystem::manufacturer() {
    return concat(SDL_GetPlatform(), " desktop");
}

std::string DeviceSystem::os() {
    utsname system{};
    ::uname(&system);
    return concat(system.sysname, " ", system.release);
}

DeviceDescription DeviceSystem::describe(const Window& window) {
    utsname system{};
    ::uname(&system);
    const char* video = SDL_GetCurrentVideoDriver();
    const UrlVariables capabilities = {{"cores", std::to_string(SDL_GetCPUCount())},
                                       {"memory", concat(SDL_GetSystemRAM(), " MB")},
                                       {"video", video ? video : "none"}};
    return {.os = os(),
            .version = "AND",
            .manufacturer = manufacturer(),
            .screen = window.size(),
            .dpi = window.dpi(),
            .capabilities = writeUrlVariables(capabilities),
            .cpuArchitecture = system.machine,
            .playerType = "Desktop",
            .screenColor = "color",
            .touchScreenType = hasTouchScreen() ? "finger" : "none",
            .isDebugger = IS_CHECKED_BUILD,
            .hasTls = (curl_version_info(CURLVERSION_NOW)->features & CURL_VERSION_SSL) != 0};
}

bool DeviceSystem::hasTouchScreen() {
    for (int index = 0; index < SDL_GetNumTouchDevices(); ++index)
        if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(index)) == SDL_TOUCH_DEVICE_DIRECT)
            return true;
    return false;
}

std::vector<std::string> DeviceSystem::preferredLanguages() {
    std::vector<std::string> tags;
    SDL_Locale* locales = SDL_GetPreferredLocales();
    for (const SDL_Locale* locale = locales; locale && locale->language; ++locale)
        tags.push_back(locale->country ? concat(locale->language, "-", locale->country) : locale->language);
    SDL_free(locales);
    return tags;
}

void DeviceSystem::keepAwake(bool on) {
    m_isKeptAwake = on;
    if (on)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

} // namespace quintfell
