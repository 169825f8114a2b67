#include "platform/services/browser.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/text/path_utils.h"
#include "platform/gpu/gpu_device.h"

#include <SDL.h>

namespace quintfell {

bool Browser::open(const std::string& address, std::string_view window) {
    if (isWebAddress(address))
        return openTrusted(address, window);
    Logger::warning(concat("[Browser][open] no web address: ", PathUtils::withoutQuery(address)));
    return false;
}

bool Browser::openTrusted(const std::string& address, std::string_view /*window*/) {
    opened.add(address);
    if (GpuDevice::hasScreen() && SDL_OpenURL(address.c_str()) != 0) {
        Logger::warning(concat("[Browser][open] ", SDL_GetError()));
        return false;
    }
    return true;
}

} // namespace quintfell
