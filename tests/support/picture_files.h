#pragma once

#include "core/serialization/value.h"

#include <SDL_image.h>

#include <functional>

namespace quintfell {

// Returns an image file with one row of pixels. Each pixel is given as red, green, blue and alpha, with the colours not
// multiplied by alpha.
inline Value::Bytes pictureFile(int (*save)(SDL_Surface*, SDL_RWops*), Value::Bytes pixels) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), static_cast<int>(pixels.size() / 4), 1, 32,
                                                              static_cast<int>(pixels.size()), SDL_PIXELFORMAT_RGBA32);
    Value::Bytes file(10'000);
    SDL_RWops* output = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    save(surface, output);
    file.resize(static_cast<std::size_t>(SDL_RWtell(output)));
    SDL_RWclose(output);
    SDL_FreeSurface(surface);
    return file;
}

inline Value::Bytes pngFile(Value::Bytes pixels) {
    return pictureFile([](auto* surface, auto* output) { return IMG_SavePNG_RW(surface, output, 0); },
                       std::move(pixels));
}

inline Value::Bytes jpegFile(Value::Bytes pixels) {
    return pictureFile([](auto* surface, auto* output) { return IMG_SaveJPG_RW(surface, output, 0, 100); },
                       std::move(pixels));
}

} // namespace quintfell
