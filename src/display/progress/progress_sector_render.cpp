#include "display/progress/progress_sector_render.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// The same direction from 0 to 360; 360 stays what it is.
static double normalized(double angle) {
    const double rest = std::fmod(angle, 360);
    return rest < 0 || (rest == 0 && angle > 0) ? rest + 360 : rest;
}

// From the start to the end the sector opens clockwise. Where one of them is written as a negative angle, so that the
// greater number names the lesser direction, it opens the other way round.
static double sweepOf(double angleStart, double angleEnd) {
    if (angleStart == angleEnd)
        return 0;
    const double start = normalized(angleStart);
    const double end = normalized(angleEnd);
    const bool clockwise = (angleStart < angleEnd) == (start < end);
    const double way = std::fmod(clockwise ? start - end : end - start, 360);
    const double sweep = way > 0 ? way : way + 360;
    return clockwise ? -sweep : sweep;
}

ProgressSectorRender::ProgressSectorRender(double angleStart, double angleEnd, Point centerOffset)
    : m_start(normalized(angleStart)), m_sweep(sweepOf(angleStart, angleEnd)), m_centerOffset(centerOffset) {
    if (m_sweep == 0)
        Logger::warning(concat("[ProgressSectorRender][updateProgress] Angle range is zero : [ ", angleStart, ", ",
                               angleEnd, " ] "));
    m_sector.attachTo(*this);
    m_beginCap.attachTo(*this);
    m_endCap.attachTo(*this);
}

void ProgressSectorRender::setResources(const Frame& begin, const Frame& center, const Frame& end) {
    if (!center.texture)
        return;
    m_beginCap.update(begin);
    m_endCap.update(end);
    m_bounds = center.originalBound;
    m_sector.setResource(center, m_centerOffset, "ProgressSector");
    build();
}

void ProgressSectorRender::setProgress(double begin, double end) {
    m_begin = begin;
    m_end = end;
    build();
}

void ProgressSectorRender::applyColor(Color color) {
    m_sector.applyColor(color);
    m_beginCap.applyColor(color);
    m_endCap.applyColor(color);
}

void ProgressSectorRender::build() {
    const double begin = m_start + m_sweep * m_begin;
    const double end = m_start + m_sweep * m_end;
    m_sector.drawSector(std::min(begin, end), std::max(begin, end));
    placeCap(m_beginCap, begin);
    placeCap(m_endCap, end);
}

// Caps are drawn as for an edge that points up. They turn about the origin, which is where the sector's picture should
// have its centre.
void ProgressSectorRender::placeCap(Picture& cap, double angle) {
    cap.setVisible(!m_sector.empty());
    cap.setTransform(Transform::compose(0, 0, toRadians(90 - angle), 1, 1, 1));
}

} // namespace quintfell
