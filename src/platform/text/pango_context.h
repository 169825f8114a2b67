#pragma once

#include <pango/pangocairo.h>

#include <memory>

namespace quintfell {

struct GObjectUnref {
    void operator()(gpointer object) const { g_object_unref(object); }
};

// What all texts of the program are laid out with. Only for the sources of this folder.
PangoContext* pangoContext();

using FontDescription = std::unique_ptr<PangoFontDescription, decltype(&pango_font_description_free)>;

// Texts of every size are set in this one, and their measures scaled. For each further size the library would search
// the device's fonts anew and measure every letter again, which takes longer than all else in opening a window.
constexpr double SETTING_SIZE = 32;

inline FontDescription describeFont(const char* name) {
    FontDescription description(pango_font_description_from_string(name), &pango_font_description_free);
    pango_font_description_set_absolute_size(description.get(), SETTING_SIZE * PANGO_SCALE);
    return description;
}

} // namespace quintfell
