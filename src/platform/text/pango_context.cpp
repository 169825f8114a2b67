#include "platform/text/pango_context.h"

namespace quintfell {

// Line lengths follow the font's design and don't depend on the pixel size, so that a layout is the same on every
// screen. Vertically, letters are still aligned to whole pixels, which keeps them sharp.
static PangoContext* makeContext() {
    const std::unique_ptr<PangoFontMap, GObjectUnref> map(pango_cairo_font_map_new());
    PangoContext* context = pango_font_map_create_context(map.get());
    const std::unique_ptr<cairo_font_options_t, decltype(&cairo_font_options_destroy)> options(
        cairo_font_options_create(), &cairo_font_options_destroy);
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_SLIGHT);
    cairo_font_options_set_antialias(options.get(), CAIRO_ANTIALIAS_GRAY);
    pango_cairo_context_set_font_options(context, options.get());
    pango_context_set_round_glyph_positions(context, FALSE);
    return context;
}

PangoContext* pangoContext() {
    static const std::unique_ptr<PangoContext, GObjectUnref> context(makeContext());
    return context.get();
}

} // namespace quintfell
