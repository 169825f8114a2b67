/*
 * Shows a header and an apology as one block in the middle of the stage. The constructor fills the
 * texts but leaves the block at its first position until onResize is called.
 */
#include "app/loading/error_compability_window.h"

#include "environment/settings/locale.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

namespace {

struct Apology {
    std::string_view header;
    std::string_view body;
};

Apology apologyInLanguage() {
    // The first German or English entry decides: "fr", "de", "en" gives German, while "en", "de"
    // stops at English. A list with neither gives English too.
    for (const std::string& language : Locale::LIST()) {
        if (language == "de" || language == "DE")
            return {"Fehler", "Dieses Spiel ist mit deinem Gerät leider nicht kompatibel."};
        if (language == "en" || language == "EN")
            break;
    }
    return {"Error", "Sorry, this game isn't compatible with your device."};
}

} // namespace

ErrorCompabilityWindow::ErrorCompabilityWindow(DisplayNode& canvas)
    : m_header({.style = {.size = 24, .color = WHITE, .align = TextAlign::CENTER},
                .verticalAlign = VerticalAlign::CENTER,
                .width = 300,
                .height = 30,
                .border = true}),
      m_body({.style = {.size = 18, .color = WHITE}, .width = 300, .autoSize = true, .border = true}) {
    const Apology apology = apologyInLanguage();
    m_header.update(apology.header);
    m_header.attachTo(m_block);
    m_body.update(apology.body);
    m_body.attachTo(m_block);
    // Equals the header's height, so the body starts right below it.
    m_body.move(0, 30);
    m_block.attachTo(canvas);
}

void ErrorCompabilityWindow::onResize(Size stage) {
    const Rectangle bounds = m_block.getBounds();
    // Whole numbers keep the block off fractions of a unit. On a stage narrower than the block,
    // the 0 keeps the left edge visible.
    m_block.move(std::max(0.0, std::trunc((stage.width - bounds.width) / 2)),
                 std::max(0.0, std::trunc((stage.height - bounds.height) / 2)));
}

} // namespace quintfell
