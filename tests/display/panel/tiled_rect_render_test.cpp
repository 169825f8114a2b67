/*
 * Draws panels of nine pieces as letters and compares them with the layout expected for each mode,
 * flip and hole. Some tests go through TiledRect and its description, others set up
 * TiledRectRender directly with ready frames. Where a hole is involved, opacity is used as well,
 * to find gaps and overlaps.
 */
#include "display/panel/tiled_rect.h"
#include "display/panel/tiled_rect_render.h"
#include "tests/support/letters.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

// The corner pieces are two pixels wide and high; between them, the pieces are three pixels long.
static const std::pair<const char*, Letters> PANEL_PIECES[] = {
    {"tl", {"ab", "cd"}},       {"tc", {"efg", "hij"}},        {"tr", {"kl", "mn"}},
    {"ml", {"ab", "cd", "ef"}}, {"mc", {"xxx", "yyy", "zzz"}}, {"mr", {"kl", "mn", "op"}},
    {"bl", {"qr", "st"}},       {"bc", {"efg", "hij"}},        {"br", {"uv", "wx"}}};

// Takes the pieces row by row from the top left; the order must be the one that setResources()
// expects.
static std::array<Frame, TiledRectRender::PIECES> pieces() {
    std::array<Frame, TiledRectRender::PIECES> frames;
    for (std::size_t i = 0; i < frames.size(); ++i)
        frames[i] = letterFrame(PANEL_PIECES[i].second);
    return frames;
}

// Registers each piece's picture under its own key, so the description can map the key to itself.
// The description is taken by value because it is extended here.
static std::unique_ptr<TiledRect> describedPanel(ValueMap description, double width, double height) {
    for (const auto& [key, letters] : PANEL_PIECES) {
        TestResources::picture(key, letterBitmap(letters));
        description.set(key, key);
    }
    auto panel = TiledRect::create(Archive(description));
    panel->setSize(width, height);
    return panel;
}

TEST(TiledRectRender, FillsItsSizeInTheWayOfEachAxis) {
    struct Case {
        const char* mode;
        double size;
        const char* topRow;
        const char* leftColumn;
        double realSize;
    };
    // The corners take 4 pixels and a tile takes 3. At 9.2 the rest of 5.2 becomes two tiles,
    // which makes 10. Cropping at 8 leaves 4, so one tile and the first column of the next: efg,
    // e. Cropping at 3 keeps the last column of the right corner, l. At 9, whole draws one tile
    // and leaves 2 pixels empty.
    for (const Case& expected : {
             Case{"", 9.2, "abefgefgkl  ", "acaceaceqs  ", 10},
             Case{"", 3, "abkl        ", "acqs        ", 4},
             Case{"crop", 8, "abefgekl    ", "acaceaqs    ", 8},
             Case{"crop", 3, "abl         ", "acs         ", 3},
             Case{"crop", 0, "            ", "            ", 0},
             Case{"stretch", 3, "abkl        ", "acqs        ", 4},
             Case{"whole", 9, "abefg  kl   ", "acace  qs   ", 9},
         }) {
        const auto wide = describedPanel({{"horizontal", expected.mode}}, expected.size, 0);
        EXPECT_EQ(drawLetters(wide->node(), 12, 1)[0], expected.topRow) << expected.size;
        EXPECT_EQ(wide->realWidth(), expected.realSize);

        const auto high = describedPanel({{"vertical", expected.mode}}, 0, expected.size);
        std::string column;
        for (const std::string& row : drawLetters(high->node(), 1, 12))
            column += row;
        EXPECT_EQ(column, expected.leftColumn) << expected.size;
        EXPECT_EQ(high->realHeight(), expected.realSize);
    }
    // A stretched centre meets 8 exactly; whole tiles would give 7 or 10.
    EXPECT_EQ(describedPanel({{"horizontal", "stretch"}}, 8, 0)->realWidth(), 8);
}

TEST(TiledRectRender, FlipsMirrorTheWholePanel) {
    // Size 7 holds one tile per axis. The last row sthijwx, read backwards, becomes the first.
    EXPECT_THAT(drawLetters(describedPanel({{"horizontalFlip", true}, {"verticalFlip", true}}, 7, 7)->node(), 7, 7),
                ElementsAre("xwjihts", "vugferq", "pozzzfe", "nmyyydc", "lkxxxba", "nmjihdc", "lkgfeba"));
    EXPECT_EQ(drawLetters(describedPanel({{"horizontalFlip", true}}, 7, 7)->node(), 7, 1)[0], "lkgfeba");
}

TEST(TiledRectRender, CoversEverythingButTheHoleExactlyOnce) {
    const Rectangle all{0, 0, 16, 17};
    for (const TileMode modeH : {TileMode::EXPAND, TileMode::CROP, TileMode::STRETCH})
        for (const TileMode modeV : {TileMode::EXPAND, TileMode::CROP, TileMode::STRETCH})
            for (const Rectangle& hole : {Rectangle{4, 5, 3, 4},
                                          {5, 13, 2, 1},
                                          {0, 6, 20, 2},
                                          {9, 0, 20, 20},
                                          {-5, -5, 5, 5},
                                          {4, 14, 6, 1},
                                          all}) {
                TiledRectRender panel;
                panel.setResources(pieces(), false, false);
                panel.setStretchCropMode(modeH, modeV);
                panel.setSize(all.width, all.height, hole);
                // With half opacity a pixel covered once has alpha 128. A gap gives 0 and an
                // overlap about 192, so both are noticed.
                panel.setAlpha(0.5);

                const Rectangle center{2, 2, panel.realWidth() - 4, panel.realHeight() - 4};
                const Rectangle cut = center.intersection(hole);
                // When neither axis stretches, the hole is left open just when it takes the whole
                // centre; a smaller one is covered by tiles. The border of 2 pixels is not cut in
                // either case.
                const bool pattern = modeH != TileMode::STRETCH && modeV != TileMode::STRETCH;
                const bool open = !pattern || cut == center;
                const Bitmap bitmap = drawToBitmap(panel, 20, 20);
                int wrong = 0;
                for (int y = 0; y < 20; ++y)
                    for (int x = 0; x < 20; ++x) {
                        const Point middle{x + 0.5, y + 0.5};
                        const bool covered = middle.x < panel.realWidth() && middle.y < panel.realHeight() &&
                                             !(open && cut.contains(middle));
                        wrong += bitmap.at(x, y)[3] != (covered ? 128 : 0);
                    }
                EXPECT_EQ(wrong, 0) << static_cast<int>(modeH) << static_cast<int>(modeV) << " hole " << hole.x << ' '
                                    << hole.y;
            }
}

TEST(TiledRectRender, TilesStayInPlaceAroundAHole) {
    TiledRectRender panel;
    panel.setResources(pieces(), false, false);
    panel.setStretchCropMode(TileMode::STRETCH, TileMode::CROP);
    // The centre begins at row 2 with x, so row 4 is z. The parts beside the hole must go on with
    // z there instead of starting at x again.
    panel.setSize(7, 12, Rectangle{3, 4, 1, 4});
    const Letters rows = drawLetters(panel, 7, 12);
    std::string columns;
    for (std::size_t y = 2; y < 10; ++y)
        columns += {rows[y][2], rows[y][3], rows[y][4], '|'};
    EXPECT_EQ(columns, "xxx|yyy|z z|x x|y y|z z|xxx|yyy|");
}

} // namespace quintfell
