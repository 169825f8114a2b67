#pragma once

#include <pango/pangocairo.h>

#include <memory>

namespace quintfell {

struct GObjectUnref {
    void operator()(gpointer object) const { g_object_unref(object); }
};

// Returns the context for laying out all texts. Only for this folder.
PangoContext* pangoContext();

using FontDescription = std::unique_ptr<PangoFontDescription, decltype(&pango_font_description_free)>;

// All texts are laid out in this size, and the results are scaled. For each other size the library would search the
// device's fonts and measure every letter again, which would take most of the time for opening a window.
constexpr double SETTING_SIZE = 32;

inline FontDescription describeFont(const char* name) {
    FontDescription description(pango_font_description_from_string(name), &pango_font_description_free);
    pango_font_description_set_absolute_size(description.get(), SETTING_SIZE * PANGO_SCALE);
    return description;
}

} // namespace quintfell
