#include "platform/picture/png_file.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <SDL_image.h>

#include <algorithm>

namespace quintfell {

// Divides the colours by alpha, because files contain them in that form.
static Bitmap divided(Bitmap bitmap) {
    for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4)
        if (const int alpha = bitmap.pixels[i + 3]; alpha != 0)
            for (std::size_t part = i; part < i + 3; ++part)
                bitmap.pixels[part] = static_cast<std::uint8_t>(std::min(255, bitmap.pixels[part] * 255 / alpha));
    return bitmap;
}

bool savePng(const Bitmap& bitmap, const std::string& path) {
    Bitmap straight = divided(bitmap);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(straight.pixels.data(), straight.width, straight.height,
                                                              32, straight.width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool saved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!saved)
        Logger::error(concat("[savePng][", path, "] ", SDL_GetError()));
    return saved;
}

} // namespace quintfell
