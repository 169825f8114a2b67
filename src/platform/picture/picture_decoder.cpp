#include "platform/picture/picture_decoder.h"

#include "core/serialization/byte_reader.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <memory>

namespace quintfell {

namespace {

constexpr std::string_view PNG_SIGNATURE = "\x89PNG\r\n\x1A\n";

struct PictureFormat {
    int width = 0;
    int height = 0;
    SDL_Surface* (*load)(SDL_RWops*) = nullptr;
};

bool startsWith(std::span<const std::uint8_t> file, std::size_t position, std::string_view text) {
    return file.size() >= position + text.size() &&
           std::equal(text.begin(), text.end(), reinterpret_cast<const char*>(file.data() + position));
}

// Returns a PNG file without its texts and the like. The library would believe their sizes, so a few bytes could cost
// seconds and gigabytes. It doesn't notice the end of a file either.
Value::Bytes onlyThePicture(std::span<const std::uint8_t> file) {
    ByteReader in(file);
    const auto signature = in.bytes(PNG_SIGNATURE.size());
    Value::Bytes kept(signature.begin(), signature.end());
    for (std::string_view name; name != "IEND";) {
        ByteReader whole = in;
        const std::size_t size = in.u32();
        name = in.letters(4);
        const auto chunk = whole.bytes(size + 12); // with the size, the name and a checksum
        in = whole;
        if (name == "IHDR" || name == "PLTE" || name == "tRNS" || name == "IDAT" || name == "IEND")
            kept.insert(kept.end(), chunk.begin(), chunk.end());
    }
    return kept;
}

PictureFormat readPngHead(ByteReader head) {
    head.bytes(16); // signature, length and name of the first chunk
    const std::int32_t width = head.i32();
    return {width, head.i32(), IMG_LoadPNG_RW};
}

// The size is in the start-of-frame segment, which may follow any number of other segments.
PictureFormat readJpegHead(ByteReader head) {
    head.bytes(2);
    while (true) {
        while (head.u8() != 0xFF) {
        }
        std::uint8_t marker = head.u8();
        while (marker == 0xFF)
            marker = head.u8();
        const bool hasNoBody = marker == 0 || marker == 1 || (marker >= 0xD0 && marker <= 0xD7);
        if (hasNoBody)
            continue;
        const std::uint16_t length = head.u16();
        const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame) {
            head.u8(); // bits of a sample
            const std::uint16_t height = head.u16();
            return {head.u16(), height, IMG_LoadJPG_RW};
        }
        head.bytes(std::max<int>(length, 2) - 2);
    }
}

// A scan refines the whole picture, which takes time, but a few bytes are enough for one. Usual files have about ten.
bool hasTooManyScans(std::span<const std::uint8_t> jpeg) {
    constexpr std::string_view SCAN = "\xFF\xDA";
    int scans = 0;
    for (std::size_t at = 0; (at = textOf(jpeg).find(SCAN, at)) != std::string_view::npos; at += SCAN.size())
        ++scans;
    return scans > 100;
}

int littleEndian(ByteReader& reader, int size) {
    int number = 0;
    for (int i = 0; i < size; ++i)
        number |= reader.u8() << 8 * i;
    return number;
}

PictureFormat readWebpHead(std::span<const std::uint8_t> file) {
    constexpr std::size_t FIRST_CHUNK = 12;
    constexpr std::size_t CHUNK_BODY = 20;
    ByteReader head(file);
    head.bytes(CHUNK_BODY);
    if (startsWith(file, FIRST_CHUNK, "VP8X")) {
        head.u32(); // flags
        const int width = littleEndian(head, 3) + 1;
        return {width, littleEndian(head, 3) + 1, IMG_LoadWEBP_RW};
    }
    if (startsWith(file, FIRST_CHUNK, "VP8L")) {
        head.u8(); // signature
        const int sides = littleEndian(head, 4);
        return {(sides & 0x3FFF) + 1, (sides >> 14 & 0x3FFF) + 1, IMG_LoadWEBP_RW};
    }
    head.bytes(6); // frame tag and start code
    const int width = littleEndian(head, 2) & 0x3FFF;
    return {width, littleEndian(head, 2) & 0x3FFF, IMG_LoadWEBP_RW};
}

PictureFormat readHead(std::span<const std::uint8_t> file) {
    if (startsWith(file, 0, PNG_SIGNATURE))
        return readPngHead(ByteReader(file));
    if (startsWith(file, 0, "\xFF\xD8"))
        return readJpegHead(ByteReader(file));
    if (startsWith(file, 0, "RIFF") && startsWith(file, 8, "WEBPVP8"))
        return readWebpHead(file);
    throw DataError("not a PNG, JPEG or WebP picture");
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Loads all decoders once. The library would load them at their first use, and that isn't safe on two threads at the
// same time.
void loadDecoders() {
    static const int loaded = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);
    static_cast<void>(loaded);
}

// Copies a row and multiplies its colours by alpha. The target must be transparent. Most pixels are either empty or
// opaque, and both are quick.
void copyPremultiplied(const std::uint8_t* from, std::uint8_t* to, int pixels) {
    for (int i = 0; i < pixels * 4; i += 4) {
        const int alpha = from[i + 3];
        if (alpha == 0)
            continue;
        std::memcpy(to + i, from + i, 4);
        if (alpha == 255)
            continue;
        for (int c = 0; c < 3; ++c) {
            const int product = from[i + c] * alpha + 128;
            to[i + c] = static_cast<std::uint8_t>((product + (product >> 8)) >> 8); // rounded division by 255
        }
    }
}

} // namespace

Bitmap measurePicture(std::span<const std::uint8_t> file) {
    const PictureFormat format = readHead(file);
    return {format.width, format.height, {}};
}

Bitmap decodePicture(std::span<const std::uint8_t> file, int longestSide) {
    Value::Bytes png;
    if (startsWith(file, 0, PNG_SIGNATURE))
        file = png = onlyThePicture(file);
    const PictureFormat format = readHead(file);
    if (format.load == IMG_LoadJPG_RW && hasTooManyScans(file))
        throw DataError("a JPEG picture with too many scans");
    if (format.width <= 0 || format.height <= 0 || std::max(format.width, format.height) > longestSide)
        throw DataError(concat("impossible picture size ", format.width, " x ", format.height));

    loadDecoders();
    SDL_RWops* input = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Surface surface(format.load(input));
    SDL_RWclose(input);
    if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface)
        throw DataError(concat("broken picture: ", SDL_GetError()));

    Bitmap bitmap = Bitmap::transparent(surface->w, surface->h);
    for (int y = 0; y < surface->h; ++y)
        copyPremultiplied(static_cast<const std::uint8_t*>(surface->pixels) + std::ptrdiff_t{y} * surface->pitch,
                          bitmap.at(0, y), surface->w);
    return bitmap;
}

} // namespace quintfell
