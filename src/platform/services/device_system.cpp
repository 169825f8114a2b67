#include "platform/services/device_system.h"

#include "core/text/concat.h"

#include <SDL.h>
#include <sys/utsname.h>

namespace quintfell {

std::string DeviceSystem::manufacturer() {
    return concat(SDL_GetPlatform(), " desktop");
}

std::string DeviceSystem::os() {
    utsname system{};
    ::uname(&system);
    return concat(system.sysname, " ", system.release);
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
