/*
 * Cuts a sector out of a picture's rectangle and adds it to the batch as quads. drawSector()
 * stores the angles and builds all quads anew; setResource() and applyColor() repeat it with the
 * stored angles, so these calls may come in any order. addWedge() clips the rectangle along both
 * edges with cut() and splits what is left.
 */
#include "display/progress/sector_render.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

static constexpr double EPS = 0.00001;

void SectorRender::setResource(const Frame& frame, Point centerOffset, std::string_view owner) {
    // With a length of 100, an offset of 20 gives 70, while 60 would give 110 and so falls back to
    // the middle, 50.
    const auto centerOn = [owner](double from, double length, double offset, std::string_view name) {
        const double center = length / 2 + offset;
        if (center >= 0 && center <= length)
            return from + center;
        Logger::warning(concat("[", owner, "][onResLoaded] : ", name, " ", offset,
                               " is out of range frame size, will be used 0.0"));
        return from + length / 2;
    };
    const Rectangle& bound = frame.originalBound;
    m_center = {centerOn(bound.x, bound.width, centerOffset.x, "m_centerDx"),
                centerOn(bound.y, bound.height, centerOffset.y, "m_centerDy")};
    m_frame = frame;
    m_link = TextureLink(frame.texture);
    drawSector(m_angle1, m_angle2);
}

void SectorRender::applyColor(Color color) {
    m_color = color;
    drawSector(m_angle1, m_angle2);
}

namespace {

// A convex shape, given by its corners in order.
struct Shape {
    // Cutting a convex shape along a line adds at most one corner, so the four of the rectangle
    // become at most six after two cuts.
    std::array<Point, 8> corners;
    std::size_t count = 0;

    void add(Point corner) { corners[count++] = corner; }
};

// The y axis points down, hence the minus: 90 degrees gives (0, -1).
Point directionOf(double angle) {
    const double radians = toRadians(angle);
    return {std::cos(radians), -std::sin(radians)};
}

// Returns the part of the shape that lies counter-clockwise of a line through the centre.
Shape cut(const Shape& shape, Point center, Point direction) {
    const auto distance = [&](Point point) {
        const Point way = point - center;
        const double left = direction.y * way.x - direction.x * way.y;
        // A corner almost on the line counts as on it. It is kept, and no crossing point is added
        // right beside it.
        return std::abs(left) < EPS ? 0 : left;
    };
    Shape kept;
    for (std::size_t i = 0; i < shape.count; ++i) {
        const Point from = shape.corners[i];
        const Point to = shape.corners[(i + 1) % shape.count];
        const double fromDistance = distance(from);
        const double toDistance = distance(to);
        if (fromDistance >= 0)
            kept.add(from);
        if (fromDistance * toDistance < 0)
            kept.add(from + (to - from) * (fromDistance / (fromDistance - toDistance)));
    }
    return kept;
}

} // namespace

void SectorRender::drawSector(double angle1, double angle2) {
    m_angle1 = angle1;
    m_angle2 = angle2;
    reset();
    // The negated comparison also catches NaN, for which a plain "less than" would be false.
    if (m_frame.place().empty() || !(std::abs(angle2 - angle1) >= EPS))
        return;
    // fmod keeps the sign, so 90 to 0 gives -90 and then 270. A full turn gives 0 and then 360,
    // which shows the whole picture.
    double sweep = std::fmod(angle2 - angle1, 360);
    if (sweep < EPS)
        sweep += 360;
    if (sweep > 360 - EPS)
        return addQuad(m_frame, cornersOf(m_frame.place()), cornersOf({0, 0, 1, 1}), m_color);

    // A wedge is convex only up to 180 degrees. The two halves of a wider sector share a whole edge, so that there is
    // no visible seam.
    if (sweep <= 180)
        return addWedge(angle1, angle1 + sweep);
    const double middle = angle1 + sweep / 2;
    addWedge(angle1, middle);
    addWedge(middle, angle1 + sweep);
}

void SectorRender::addWedge(double angle1, double angle2) {
    const Rectangle place = m_frame.place();
    Shape wedge{
        {Point{place.x, place.y}, {place.right(), place.y}, {place.right(), place.bottom()}, {place.x, place.bottom()}},
        4};
    wedge = cut(wedge, m_center, directionOf(angle1));
    // The reversed direction keeps the clockwise side of the second edge.
    wedge = cut(wedge, m_center, directionOf(angle2) * -1);

    // Each two neighbouring triangles around the first corner are drawn as one quad.
    for (std::size_t i = 1; i + 1 < wedge.count; i += 2) {
        // With five corners, the quads use corners 1, 2, 0, 3 and then 3, 4, 0, 4; the last
        // triangle has no area.
        const Corners corners{wedge.corners[i], wedge.corners[i + 1], wedge.corners[0],
                              wedge.corners[std::min(i + 2, wedge.count - 1)]};
        Corners part;
        for (std::size_t k = 0; k < part.size(); ++k)
            part[k] = {(corners[k].x - place.x) / place.width, (corners[k].y - place.y) / place.height};
        addQuad(m_frame, corners, part, m_color);
    }
}

} // namespace quintfell
