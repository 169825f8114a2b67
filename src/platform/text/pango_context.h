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

inline FontDescription describeFont(const char* name, double size) {
    FontDescription description(pango_font_description_from_string(name), &pango_font_description_free);
    pango_font_description_set_absolute_size(description.get(), size * PANGO_SCALE);
    return description;
}

} // namespace quintfell
