/*
 * Stacks a header, a body and a footer, each with its own nine pieces, and keeps their positions
 * in step with their real sizes. serialize() creates or drops the strips and starts loading;
 * onLoaded() waits until the existing strips are ready, then lays them out and notifies. setSize()
 * lays out at once, so sizes may be set before or after loading.
 */
#include "display/panel/tiled_rect.h"

namespace quintfell {

std::unique_ptr<TiledRect> TiledRect::create(const Archive& archive) {
    auto panel = std::make_unique<TiledRect>();
    panel->serialize(archive);
    panel->m_canvas.move(archive.getNumber("x"), archive.getNumber("y"));
    return panel;
}

void TiledRect::prepare(Strip& strip, bool wanted) {
    if (!wanted)
        return strip.reset();
    // An existing strip is kept when the description is read again, and with it the pictures it
    // shows.
    if (!strip)
        strip = std::make_unique<TiledRectHolder>([this] { onLoaded(); });
    strip->attachTo(m_canvas);
}

void TiledRect::serialize(const Archive& archive) {
    const Archive styled = TiledRectHolder::withStyle(archive);
    // A strip whose pieces are already loaded calls back from within its serialize(). The flag
    // holds those calls off, so that no layout runs on a half-read description and listeners are
    // not notified several times. The call at the end makes up for them.
    m_reading = true;
    prepare(m_header, styled.hasKey("header"));
    prepare(m_footer, styled.hasKey("footer"));
    prepare(m_middle, true);
    cfg_width = archive.getNumber("width", -1);
    cfg_height = archive.getNumber("height", -1);

    if (m_header)
        m_header->serialize(TiledRectHolder::withStyle(styled.getDesc("header")));
    if (m_footer)
        m_footer->serialize(TiledRectHolder::withStyle(styled.getDesc("footer")));
    m_middle->serialize(styled);
    m_reading = false;
    onLoaded();
}

void TiledRect::onLoaded() {
    const bool allReady = m_middle->ready() && (!m_header || m_header->ready()) && (!m_footer || m_footer->ready());
    if (m_reading || !allReady)
        return;
    // The layout comes first, so that listeners find the new real sizes.
    layOut();
    notifyResUpdated();
}

void TiledRect::setSize(double width, double height, const std::optional<Rectangle>& hole) {
    m_width = width;
    m_height = height;
    m_hole = hole;
    layOut();
}

void TiledRect::layOut() {
    // Before the first serialize() there is no body, and setSize() only stores its values.
    if (!m_middle)
        return;
    const double width = cfg_width >= 0 ? cfg_width : m_width;
    const double height = cfg_height >= 0 ? cfg_height : m_height;
    const auto stripHeight = [width](const Strip& strip) {
        if (!strip)
            return 0.0;
        // Asking for a height of 0 makes realHeight() tell how much the strip takes up by itself.
        strip->setSize(width, 0);
        return strip->realHeight();
    };
    const double header = stripHeight(m_header);
    const double strips = header + stripHeight(m_footer);
    // Strips of 60 in a height of 50 leave no room, so the body is hidden and the panel becomes 60
    // high. Without strips the body is laid out at any height.
    const bool hasBody = strips <= 0 || strips <= height;
    const double body = hasBody ? layOutBody(width, height - strips, header) : 0;

    m_middle->setVisible(hasBody);
    if (m_header)
        m_header->move(0, 0);
    // Uses the body's real height, so the footer moves down when whole tiles make the body taller
    // than requested.
    if (m_footer)
        m_footer->move(0, header + body);
    m_realWidth = (m_header ? m_header : m_footer ? m_footer : m_middle)->realWidth();
    m_realHeight = strips + body;
}

double TiledRect::layOutBody(double width, double height, double top) {
    std::optional<Rectangle> hole = m_hole;
    // The body begins below the header, so the hole is shifted into the body's own coordinates.
    if (hole)
        hole->y -= top;
    m_middle->setSize(width, height, hole);
    m_middle->move(0, top);
    return m_middle->realHeight();
}

Rectangle TiledRect::bounds() const {
    return {0, 0, realWidth(), realHeight()};
}

void TiledRect::applyColor(Color color) {
    for (const Strip* strip : {&m_header, &m_middle, &m_footer})
        if (*strip)
            (*strip)->applyColor(color);
}

} // namespace quintfell
