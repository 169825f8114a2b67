#include "tools/packer/drawing.h"

#include "tools/packer/content_fault.h"

#include <librsvg/rsvg.h>
#include <pugixml.hpp>

#include <algorithm>
#include <cmath>

namespace quintfell {

// The groups of a drawing that holds several frames. Reading the text twice costs little, and this reader can tell the
// line of a fault.
static std::vector<std::string> findFrames(const SourceFile& file) {
    pugi::xml_document document;
    const auto result = document.load_buffer(file.data.data(), file.data.size());
    if (!result) {
        const auto line = std::count(file.data.begin(), file.data.begin() + result.offset, '\n') + 1;
        throw ContentFault(file.path, static_cast<int>(line), result.description());
    }
    std::vector<std::string> frames;
    for (const pugi::xml_node& group : document.document_element().children("g"))
        if (std::string_view(group.attribute("id").value()).starts_with("frame"))
            frames.emplace_back(group.attribute("id").value());
    if (frames.empty())
        frames.emplace_back();
    return frames;
}

void Drawing::Release::operator()(RsvgHandle* handle) const {
    g_object_unref(handle);
}

[[noreturn]] static void fail(const std::string& path, GError* error) {
    const std::string reason = error->message;
    g_error_free(error);
    throw ContentFault(path, 0, reason);
}

Drawing::Drawing(const SourceFile& file, const std::string& styles) : m_path(file.path), m_frames(findFrames(file)) {
    GError* error = nullptr;
    m_handle.reset(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(file.data.data()), file.data.size(), &error));
    const auto* css = reinterpret_cast<const guint8*>(styles.data());
    if (!m_handle || !rsvg_handle_set_stylesheet(m_handle.get(), css, styles.size(), &error))
        fail(m_path, error);

    gboolean hasBox = false;
    RsvgRectangle box{};
    rsvg_handle_get_intrinsic_dimensions(m_handle.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
    m_bound = {box.x, box.y, box.width, box.height};
    const auto isWhole = [](double number) { return number == std::floor(number); };
    if (!hasBox || !isWhole(box.x) || !isWhole(box.y) || !isWhole(box.width) || !isWhole(box.height) || m_bound.empty())
        throw ContentFault(m_path, 1, "the drawing needs a viewBox of whole numbers");
}

Bitmap Drawing::draw(double scale, const std::string& group) const {
    const RsvgRectangle page{0, 0, m_bound.width * scale, m_bound.height * scale};
    const int width = static_cast<int>(std::ceil(page.width));
    const int height = static_cast<int>(std::ceil(page.height));
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);

    GError* error = nullptr;
    const bool isDrawn =
        group.empty() ? rsvg_handle_render_document(m_handle.get(), context.get(), &page, &error)
                      : rsvg_handle_render_layer(m_handle.get(), context.get(), ("#" + group).c_str(), &page, &error);
    if (!isDrawn)
        fail(m_path, error);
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
        fail(m_path, error);
    return {m_bound.x + ink.x, m_bound.y + ink.y, ink.width, ink.height};
}

} // namespace quintfell
