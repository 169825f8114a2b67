#include "display/progress/progress_sector_render.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/serialization/archive.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// Returns the same direction as an angle from 0 to 360. Doesn't turn 360 into 0.
static double normalized(double angle) {
    const double rest = std::fmod(angle, 360);
    return rest < 0 || (rest == 0 && angle > 0) ? rest + 360 : rest;
}

// Returns the angle from the start to the end, which is positive if the sector opens counter-clockwise. It opens
// clockwise, unless normalized() changes the order of the two angles, as it does with -180 and 0.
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

ProgressSectorRender::ProgressSectorRender() {
    m_sector.attachTo(*this);
    m_beginCap.attachTo(*this);
    m_endCap.attachTo(*this);
}

void ProgressSectorRender::serialize(const Archive& description) {
    m_centerOffset = {description.getNumber("centerDx"), description.getNumber("centerDy")};
    setRange(description.getNumber("anglestart", -180), description.getNumber("angleend"));
}

void ProgressSectorRender::setRange(double start, double end) {
    const std::string range = concat("[ ", start, ", ", end, " ] ");
    if (std::isnan(start) || std::isnan(end))
        return Logger::error("[ProgressSectorRender][setAnglesRange] Error range of angles : " + range);
    m_start = normalized(start);
    m_sweep = sweepOf(start, end);
    if (m_sweep == 0)
        Logger::warning("[ProgressSectorRender][updateProgress] Angle range is zero : " + range);
    build();
}

void ProgressSectorRender::setSize(double width, double height) {
    m_size = {width, height};
    showSector(m_sector.frame());
}

void ProgressSectorRender::setCenterOffset(Point offset) {
    m_centerOffset = offset;
    showSector(m_sector.frame());
}

void ProgressSectorRender::setResources(const Frame& begin, const Frame& center, const Frame& end) {
    if (!center.texture)
        return;
    m_beginCap.update(begin);
    m_endCap.update(end);
    showSector(center);
}

void ProgressSectorRender::showSector(const Frame& frame) {
    if (!frame.texture)
        return;
    const Rectangle& bound = frame.originalBound;
    const auto scaleTo = [](double size, double length) { return size > 0 && length > 0 ? size / length : 1; };
    m_sector.setTransform(Transform::scaling(scaleTo(m_size.width, bound.width), scaleTo(m_size.height, bound.height)));
    m_bounds = m_sector.getTransform().calculateBound(bound);
    m_sector.setResource(frame, m_centerOffset, "ProgressSector");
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

// The pictures of the caps are drawn for an edge that points up. A cap turns around the node's origin, so the centre of
// the sector's picture should lie there.
void ProgressSectorRender::placeCap(Picture& cap, double angle) {
    cap.setVisible(!m_sector.empty());
    cap.setTransform(Transform::compose(0, 0, toRadians(90 - angle), 1, 1, 1));
}

} // namespace quintfell
