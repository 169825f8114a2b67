#include "tools/packer/picture_files.h"

#include "tools/packer/content_fault.h"

#define ASTCENC_DYNAMIC_LIBRARY // declares the library's functions with C names
#include <astcenc.h>
#include <cairo.h>
#include <webp/encode.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>

namespace quintfell {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

// The positions of red, green, blue and alpha in a Cairo pixel.
static constexpr std::array<int, 4> SHIFTS{16, 8, 0, 24};

static std::uint32_t* row(cairo_surface_t* surface, int y) {
    return reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface) +
                                            y * cairo_image_surface_get_stride(surface));
}

Bitmap readPng(const SourceFile& file) {
    std::span<const char> rest(file.data);
    const auto read = [](void* closure, unsigned char* data, unsigned int length) {
        auto& left = *static_cast<std::span<const char>*>(closure);
        if (length > left.size())
            return CAIRO_STATUS_READ_ERROR;
        std::memcpy(data, left.data(), length);
        left = left.subspan(length);
        return CAIRO_STATUS_SUCCESS;
    };
    const Surface decoded(cairo_image_surface_create_from_png_stream(read, &rest), cairo_surface_destroy);
    if (cairo_surface_status(decoded.get()) != CAIRO_STATUS_SUCCESS)
        throw ContentFault(file.path, 0, cairo_status_to_string(cairo_surface_status(decoded.get())));
    Bitmap bitmap = Bitmap::transparent(cairo_image_surface_get_width(decoded.get()),
                                        cairo_image_surface_get_height(decoded.get()));
    // Opaque pictures and those with 16 bits for a colour are decoded to other formats, so the picture is painted anew.
    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, bitmap.width, bitmap.height),
                          cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> painter(cairo_create(surface.get()), cairo_destroy);
    cairo_set_source_surface(painter.get(), decoded.get(), 0, 0);
    cairo_paint(painter.get());
    cairo_surface_flush(surface.get());
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x)
            for (std::size_t i = 0; i < SHIFTS.size(); ++i)
                bitmap.at(x, y)[i] = static_cast<std::uint8_t>(row(surface.get(), y)[x] >> SHIFTS[i]);
    return bitmap;
}

Value::Bytes writePng(const Bitmap& bitmap) {
    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, bitmap.width, bitmap.height),
                          cairo_surface_destroy);
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x) {
            std::uint32_t pixel = 0;
            for (std::size_t i = 0; i < SHIFTS.size(); ++i)
                pixel |= static_cast<std::uint32_t>(bitmap.at(x, y)[i]) << SHIFTS[i];
            row(surface.get(), y)[x] = pixel;
        }
    cairo_surface_mark_dirty(surface.get());
    Value::Bytes png;
    const auto write = [](void* closure, const unsigned char* data, unsigned int length) {
        auto& out = *static_cast<Value::Bytes*>(closure);
        out.insert(out.end(), data, data + length);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_write_to_png_stream(surface.get(), write, &png);
    return png;
}

Value::Bytes writeWebp(const Bitmap& bitmap) {
    // In this format colours aren't multiplied by alpha.
    std::vector<std::uint8_t> pixels = bitmap.pixels;
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        for (std::size_t colour = i; colour < i + 3; ++colour)
            if (const int alpha = pixels[i + 3]; alpha > 0)
                pixels[colour] = static_cast<std::uint8_t>(std::min(255, (pixels[colour] * 255 + alpha / 2) / alpha));
    constexpr float QUALITY = 92;
    std::uint8_t* data = nullptr;
    const std::size_t size =
        WebPEncodeRGBA(pixels.data(), bitmap.width, bitmap.height, bitmap.width * 4, QUALITY, &data);
    Value::Bytes webp(data, data + size);
    WebPFree(data);
    return webp;
}

Value::Bytes writeAstc(const Bitmap& bitmap) {
    constexpr unsigned int BLOCK = 4;
    constexpr std::size_t BYTES_PER_BLOCK = 16;
    const auto blocks = [](int side) { return (static_cast<std::size_t>(side) + BLOCK - 1) / BLOCK; };

    Value::Bytes astc{0x13, 0xAB, 0xA1, 0x5C, BLOCK, BLOCK, 1};
    for (const int side : {bitmap.width, bitmap.height, 1})
        for (const int shift : {0, 8, 16})
            astc.push_back(static_cast<std::uint8_t>(side >> shift));
    const std::size_t head = astc.size();
    astc.resize(head + blocks(bitmap.width) * blocks(bitmap.height) * BYTES_PER_BLOCK);

    astcenc_config config{};
    astcenc_context* context = nullptr;
    astcenc_config_init(ASTCENC_PRF_LDR, BLOCK, BLOCK, 1, ASTCENC_PRE_MEDIUM, 0, &config);
    if (astcenc_context_alloc(&config, 1, &context) != ASTCENC_SUCCESS)
        throw std::runtime_error("the texture encoder can't be started");
    void* slice = const_cast<std::uint8_t*>(bitmap.pixels.data());
    astcenc_image image{static_cast<unsigned int>(bitmap.width), static_cast<unsigned int>(bitmap.height), 1,
                        ASTCENC_TYPE_U8, &slice};
    const astcenc_swizzle asItIs{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
    astcenc_compress_image(context, &image, &asItIs, astc.data() + head, astc.size() - head, 0);
    astcenc_context_free(context);
    return astc;
}

} // namespace quintfell
