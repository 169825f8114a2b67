#include "platform/picture/drawing.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

namespace quintfell {

void Drawing::Release::operator()(RsvgHandle* handle) const {
    g_object_unref(handle);
}

[[noreturn]] static void fail(GError* error) {
    const std::string reason = error->message;
    g_error_free(error);
    throw DataError(reason);
}

Drawing::Drawing(std::string_view svg) {
    GError* error = nullptr;
    m_handle.reset(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    if (!m_handle)
        fail(error);

    gboolean hasBox = false;
    RsvgRectangle box{};
    rsvg_handle_get_intrinsic_dimensions(m_handle.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
    m_bound = {box.x, box.y, box.width, box.height};
    const auto isWhole = [](double number) { return number == std::floor(number); };
    if (!hasBox || !isWhole(box.x) || !isWhole(box.y) || !isWhole(box.width) || !isWhole(box.height) || m_bound.empty())
        throw DataError("the drawing needs a viewBox of whole numbers");

    for (int number = 1; rsvg_handle_has_sub(m_handle.get(), concat("#frame", number).c_str()); ++number)
        m_frames.push_back(concat("frame", number));
    if (m_frames.empty())
        m_frames.emplace_back();
}

Bitmap Drawing::draw(double scale, const std::string& group, int longestSide) const {
    const RsvgRectangle page{0, 0, m_bound.width * scale, m_bound.height * scale};
    const auto pixels = [&](double side) {
        return static_cast<int>(std::clamp<double>(std::ceil(side), 1, longestSide));
    };
    const int width = pixels(page.width);
    const int height = pixels(page.height);
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);

    GError* error = nullptr;
    const bool isDrawn =
        group.empty() ? rsvg_handle_render_document(m_handle.get(), context.get(), &page, &error)
                      : rsvg_handle_render_layer(m_handle.get(), context.get(), ("#" + group).c_str(), &page, &error);
    if (!isDrawn)
        fail(error);
    cairo_surface_flush(surface.get());

    Bitmap bitmap = Bitmap::transparent(width, height);
    for (int y = 0; y < height; ++y) {
        const auto* row = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface.get()) +
                                                                 y * cairo_image_surface_get_stride(surface.get()));
        for (int x = 0; x < width; ++x) {
            std::uint8_t* pixel = bitmap.at(x, y);
            for (const int shift : {16, 8, 0, 24}) // red, green, blue, alpha
                *pixel++ = static_cast<std::uint8_t>(row[x] >> shift);
        }
    }
    return bitmap;
}

Rectangle Drawing::measure(const std::string& group) const {
    const RsvgRectangle page{0, 0, m_bound.width, m_bound.height};
    RsvgRectangle ink{};
    GError* error = nullptr;
    if (!rsvg_handle_get_geometry_for_layer(m_handle.get(), ("#" + group).c_str(), &page, &ink, nullptr, &error))
        fail(error);
    return {m_bound.x + ink.x, m_bound.y + ink.y, ink.width, ink.height};
}

} // namespace quintfell
