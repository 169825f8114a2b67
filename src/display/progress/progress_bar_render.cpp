#include "display/progress/progress_bar_render.h"

#include "core/logger/logger.h"
#include "core/serialization/archive.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

ProgressBarRender::Type ProgressBarRender::typeFromString(std::string_view name) {
    if (name == "vertical")
        return Type::VERTICAL;
    return name == "cropped" ? Type::CROPPED : Type::HORIZONTAL;
}

ProgressBarRender::ProgressBarRender(Type type) : m_type(type) {
    m_batch.attachTo(*this);
}

void ProgressBarRender::serialize(const Archive& description) {
    const double hpadding = description.getNumber("hpadding");
    const double vpadding = description.getNumber("vpadding");
    move(hpadding, vpadding);
    setSize(description.getNumber("width") - 2 * hpadding, description.getNumber("height") - 2 * vpadding);
    setProgressOffset(description.getNumber("progressOffset"));
}

void ProgressBarRender::setSize(double width, double height) {
    m_length = std::max(0.0, vertical() ? height : width);
    m_thickness = vertical() ? width : height;
    build();
}

void ProgressBarRender::setProgressOffset(double offset) {
    m_offset = vertical() ? 0 : offset;
    build();
}

void ProgressBarRender::setRange(double, double) {
    Logger::warning(concat(className(), "[setRange] is not implemented. "));
}

void ProgressBarRender::setResources(const Frame& begin, const Frame& center, const Frame& end) {
    m_pieces = {TileQuad(begin), TileQuad(center), TileQuad(end)};
    build();
}

void ProgressBarRender::setProgress(double begin, double end) {
    if (begin != 0)
        Logger::warning(concat(className(), "[setProgress] _begin: ", begin, " will used as 0.0. "));
    m_progress = end;
    build();
}

void ProgressBarRender::applyColor(Color color) {
    m_color = color;
    build();
}

double ProgressBarRender::thicknessOf(const TileQuad& piece) const {
    if (m_thickness > 0)
        return m_thickness;
    return vertical() ? piece.width() : piece.height();
}

Rectangle ProgressBarRender::bounds() const {
    double thickness = 0;
    for (const TileQuad& piece : m_pieces)
        thickness = std::max(thickness, thicknessOf(piece));
    return vertical() ? Rectangle{0, 0, thickness, m_length} : Rectangle{0, 0, m_length, thickness};
}

void ProgressBarRender::build() {
    const auto& [begin, center, end] = m_pieces;
    const auto lengthOf = [this](const TileQuad& piece) { return vertical() ? piece.height() : piece.width(); };
    const double beginLength = lengthOf(begin);
    const double endLength = lengthOf(end);
    const double caps = beginLength + endLength;
    const double filled = m_length * (m_progress + m_offset) / (1 + m_offset);

    m_batch.reset();
    if (m_type == Type::CROPPED) {
        const double endFrom = m_length - endLength;
        drawPiece(center, {beginLength, std::min(filled, endFrom), TileSpan::Part::WHOLE});
        drawPiece(begin, {0, std::min(filled, beginLength), TileSpan::Part::NEAR});
        drawPiece(end, {endFrom, filled, TileSpan::Part::NEAR});
        return;
    }
    const double shownOfCaps = filled < caps ? filled / caps : 1;
    const double from = vertical() ? m_length - filled : 0;
    const double centerFrom = from + beginLength * shownOfCaps;
    const double endFrom = from + filled - endLength * shownOfCaps;
    drawPiece(center, {centerFrom, endFrom, TileSpan::Part::WHOLE});
    drawPiece(begin, {from, centerFrom, TileSpan::Part::NEAR});
    drawPiece(end, {endFrom, from + filled, TileSpan::Part::FAR});
}

void ProgressBarRender::drawPiece(const TileQuad& piece, const TileSpan& along) {
    const TileSpan thickness{0, thicknessOf(piece), TileSpan::Part::WHOLE};
    if (vertical())
        piece.draw(m_batch, {&thickness, 1}, {&along, 1}, m_color);
    else
        piece.draw(m_batch, {&along, 1}, {&thickness, 1}, m_color);
}

} // namespace quintfell
