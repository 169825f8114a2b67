#include "display/panel/tiled_rect_render.h"
#include "tests/support/letters.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

// Two pixels wide and high at the corners, three between them.
static std::array<Frame, TiledRectRender::PIECES> pieces() {
    return {letterFrame({"ab", "cd"}),       letterFrame({"efg", "hij"}),        letterFrame({"kl", "mn"}),
            letterFrame({"ab", "cd", "ef"}), letterFrame({"xxx", "yyy", "zzz"}), letterFrame({"kl", "mn", "op"}),
            letterFrame({"qr", "st"}),       letterFrame({"efg", "hij"}),        letterFrame({"uv", "wx"})};
}

static std::string across(const TiledRectRender& panel) {
    return drawLetters(panel, 12, 1)[0];
}

static std::string down(const TiledRectRender& panel) {
    std::string column;
    for (const std::string& row : drawLetters(panel, 1, 12))
        column += row;
    return column;
}

TEST(TiledRectRender, FillsItsSizeInTheWayOfEachAxis) {
    struct Case {
        TileMode mode;
        double size;
        const char* topRow;
        const char* leftColumn;
        double realSize;
    };
    for (const Case& expected : {
             Case{TileMode::EXPAND, 9.2, "abefgefgkl  ", "acaceaceqs  ", 10},
             Case{TileMode::EXPAND, 3, "abkl        ", "acqs        ", 4},
             Case{TileMode::CROP, 8, "abefgekl    ", "acaceaqs    ", 8},
             Case{TileMode::CROP, 3, "abl         ", "acs         ", 3},
             Case{TileMode::CROP, 0, "            ", "            ", 0},
             Case{TileMode::STRETCH, 3, "abkl        ", "acqs        ", 4},
         }) {
        TiledRectRender panel;
        panel.setResources(pieces(), false, false);
        panel.setStretchCropMode(expected.mode, TileMode::EXPAND);
        panel.setSize(expected.size, 0);
        EXPECT_EQ(across(panel), expected.topRow) << expected.size;
        EXPECT_EQ(panel.realWidth(), expected.realSize);

        panel.setStretchCropMode(TileMode::EXPAND, expected.mode);
        panel.setSize(0, expected.size);
        EXPECT_EQ(down(panel), expected.leftColumn) << expected.size;
        EXPECT_EQ(panel.realHeight(), expected.realSize);
    }
}

TEST(TiledRectRender, FlipsMirrorTheWholePanel) {
    TiledRectRender panel;
    panel.setResources(pieces(), true, true);
    panel.setSize(7, 7);
    EXPECT_THAT(drawLetters(panel, 7, 7),
                ElementsAre("xwjihts", "vugferq", "pozzzfe", "nmyyydc", "lkxxxba", "nmjihdc", "lkgfeba"));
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
                panel.setAlpha(0.5);

                const Rectangle center{2, 2, panel.realWidth() - 4, panel.realHeight() - 4};
                const Rectangle cut = center.intersection(hole);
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
    panel.setSize(7, 12, Rectangle{3, 4, 1, 4});
    const Letters rows = drawLetters(panel, 7, 12);
    std::string columns;
    for (std::size_t y = 2; y < 10; ++y)
        columns += {rows[y][2], rows[y][3], rows[y][4], '|'};
    EXPECT_EQ(columns, "xxx|yyy|z z|x x|y y|z z|xxx|yyy|");
}

} // namespace quintfell
