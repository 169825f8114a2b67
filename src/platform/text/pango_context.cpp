#include "platform/text/pango_context.h"

namespace quintfell {

// Lines are as long as the font's design says, whatever the size of a pixel, so that a layout fits every screen.
// Letters are still moved to whole pixels upwards, which keeps them crisp.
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
