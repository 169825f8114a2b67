#include "platform/services/browser.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/text/path_utils.h"
#include "platform/gpu/gpu_device.h"

#include <SDL.h>

namespace quintfell {

bool Browser::open(const std::string& address) {
    if (!isWebAddress(address)) {
        Logger::warning(concat("[Browser][open] no web address: ", PathUtils::withoutQuery(address)));
        return false;
    }
    opened.add(address);
    if (GpuDevice::hasScreen() && SDL_OpenURL(address.c_str()) != 0) {
        Logger::warning(concat("[Browser][open] ", SDL_GetError()));
        return false;
    }
    return true;
}

} // namespace quintfell
