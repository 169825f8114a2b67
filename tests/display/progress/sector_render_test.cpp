/*
 * Compares drawn sectors pixel by pixel with the angle of each pixel seen from the sector's
 * centre. The sectors are drawn half transparent, because a pixel covered twice would then be more
 * opaque than 128 and show up as wrong. The first test runs through frames, centres, start angles
 * and sweeps; the second reaches the same renderer through a description.
 */
#include "display/progress/sector.h"
#include "graphics/tree_painter.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

namespace quintfell {

// Returns the number of wrong pixels. A pixel inside the sector must be covered exactly once, and a pixel outside not
// at all. Pixels on an edge are ignored.
static int wrongPixels(const SectorRender& sector, const Rectangle& picture, double from, double sweep) {
    const Bitmap bitmap = drawToBitmap(sector, 50, 40);
    int wrong = 0;
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x) {
            const Point way = Point{x + 0.5, y + 0.5} - sector.center();
            // The y is negated because rows count downwards while angles go counterclockwise.
            // Adding 1080, three full turns, keeps the argument of fmod positive, so the result
            // lies from 0 up to 360.
            const double turned = std::fmod(std::atan2(-way.y, way.x) * 180 / std::numbers::pi - from + 1080, 360);
            // The start edge is near both 0 and 360, so the distance to it is measured from both
            // sides.
            const double toEdge = std::min({std::abs(turned - sweep), turned, 360 - turned}) * std::numbers::pi / 180;
            // Radius times sine is the distance to the edge's line. The limit of 1.5, just under a
            // right angle, keeps pixels behind the centre from counting as near. A full circle has
            // no edges, so there nothing is skipped.
            if (sweep < 360 && toEdge < 1.5 && std::hypot(way.x, way.y) * std::sin(toEdge) < 0.8)
                continue;
            const bool covered = picture.contains({x + 0.5, y + 0.5}) && turned < sweep;
            wrong += bitmap.at(x, y)[3] != (covered ? 128 : 0);
        }
    return wrong;
}

TEST(SectorRender, CoversWhatTheRaySweepsExactlyOnce) {
    const auto page = Texture::fromBitmap({1, 1, {255, 255, 255, 255}});
    const Frame whole = Frame::whole(page).cut({0, 0, 1, 1}, {0, 0, 50, 40}, {}, 50);
    // This picture fills only a part of its original bound, and pixels outside frame.place() must
    // stay empty even where the ray passes.
    Frame trimmed = Frame::whole(Texture::fromBitmap({20, 10, std::vector<std::uint8_t>(800, 255)}));
    trimmed.offset = {5, 20};
    trimmed.originalBound = {0, 0, 50, 40};

    for (const Frame& frame : {whole, trimmed})
        for (const Point offset : {Point{0, 0}, {10, -7}, {25, 0}, {-25, 20}})
            for (const double from : {0.0, 33.0, 90.0, -141.0})
                for (const double sweep : {45.0, 90.0, 178.0, 180.0, 250.0, 359.0, 360.0}) {
                    SectorRender sector;
                    sector.setResource(frame, offset, "");
                    sector.drawSector(from, from + sweep);
                    sector.setAlpha(0.5);
                    EXPECT_EQ(wrongPixels(sector, frame.place(), from, sweep), 0)
                        << "centre " << offset.x << ' ' << offset.y << ", " << sweep << " from " << from;
                }
}

TEST(SectorRender, GoesTheLongWayRoundToALesserAngle) {
    TestResources::picture("white", {50, 40, std::vector<std::uint8_t>(8000, 255)});
    Sector visual;
    visual.serialize(Archive(ValueMap{{"frame", "white"}, {"centerDx", 10}, {"centerDy", -7}}));
    auto& sector = dynamic_cast<SectorRender&>(visual.node());
    EXPECT_EQ(sector.center(), (Point{35, 13}));
    sector.setAlpha(0.5);
    // From 90 counterclockwise to 0 is a sweep of 270 degrees, not 90.
    visual.setSector(90, 0);
    EXPECT_EQ(wrongPixels(sector, {0, 0, 50, 40}, 90, 270), 0);
    // Equal angles give nothing, not a full circle.
    sector.drawSector(30, 30);
    EXPECT_TRUE(sector.empty());
}

} // namespace quintfell
