/*
 * Checks that pictures are packed onto atlas pages closely and without overlap, that folders stay
 * whole, and that the pixels of all packs are held to a limit. filled() paints a picture with its
 * own number, and expectWhole() looks for that number where the description says the picture is.
 * An overlap or a wrong place thus shows as pixels of another number.
 */
#include "tools/packer/atlas.h"
#include "tools/packer/atlas_budget.h"
#include "tools/packer/content_fault.h"

#include <gtest/gtest.h>

#include <random>

namespace quintfell {

// The number is split over the first two bytes of each pixel, so it must stay below 65536: 300
// becomes 44 and 1, as 44 + 256 * 1 = 300.
static PagePicture filled(int number, int width, int height) {
    PagePicture picture{std::to_string(number), {{Bitmap::transparent(width, height), {}, {}}}, ValueMap()};
    auto& pixels = picture.frames[0].pixels.pixels;
    for (std::size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = static_cast<std::uint8_t>(i % 4 == 0 ? number : i % 4 == 1 ? number >> 8 : 255);
    return picture;
}

// Checks that every picture is complete at the place that its description gives, with its border around it.
static void expectWhole(const AtlasPage& page) {
    for (const AtlasPage::Entry& entry : page.entries) {
        const Value frame = entry.description["frames"].list().at(0);
        const int number = std::stoi(entry.id);
        const int left = static_cast<int>(frame["frameX"].number());
        const int top = static_cast<int>(frame["frameY"].number());
        const int width = static_cast<int>(frame["frameWidth"].number());
        const int height = static_cast<int>(frame["frameHeight"].number());
        int wrong = 0;
        // Goes one pixel beyond the picture on each side, as the border must repeat the colour of
        // the edge. Wrong pixels are counted, so that a bad picture gives one failure instead of
        // thousands.
        for (int y = top - 1; y <= top + height; ++y)
            for (int x = left - 1; x <= left + width; ++x)
                wrong += page.pixels.at(x, y)[0] + 256 * page.pixels.at(x, y)[1] != number;
        EXPECT_EQ(wrong, 0) << entry.id;
    }
}

TEST(AtlasPage, KeepsPicturesApart) {
    // The fixed seed gives the same sizes in each run. The remainder is used because the results
    // of the standard distributions differ between libraries.
    std::mt19937 random(7);
    std::vector<PagePicture> pictures;
    int area = 0;
    for (int i = 1; i <= 300; ++i) {
        pictures.push_back(filled(i, 1 + static_cast<int>(random() % 60), 1 + static_cast<int>(random() % 60)));
        // Counts the border of one pixel on each side. The page may be less than a tenth larger
        // than this sum.
        area += (pictures.back().frames[0].pixels.width + 2) * (pictures.back().frames[0].pixels.height + 2);
    }
    const std::vector<AtlasPage> pages = AtlasPage::arrange({pictures});
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_EQ(pages[0].entries.size(), 300u);
    expectWhole(pages[0]);
    EXPECT_LT(pages[0].pixels.width * pages[0].pixels.height, area * 1.1);
}

TEST(AtlasPage, BeginsANewPageWithAWholeFolder) {
    const std::vector<AtlasPage> pages =
        AtlasPage::arrange({{filled(1, 1500, 1500)},
                            {filled(2, 400, 400), filled(3, 1800, 400), filled(4, 1800, 400)},
                            {filled(5, 9, 9)}});
    // Pictures 2 to 4 are one folder and move on together. Picture 5 follows them, although 9 by 9
    // pixels would still fit beside the first picture.
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_EQ(pages[0].entries.size(), 1u);
    EXPECT_EQ(pages[1].entries.size(), 4u);
    // With its border, this picture is 2050 pixels wide and fits on no page.
    EXPECT_ANY_THROW(AtlasPage::arrange({{filled(1, 2048, 10)}}));
}

TEST(AtlasBudget, NamesTheLargestPacksWhenThePagesAreTooMany) {
    AtlasBudget budget;
    budget.add("cat", 14'000'000);
    budget.add("ui", 9'000'000);
    budget.add("ui", 6'360'128);
    // 14,000,000 + 9,000,000 + 6,360,128 is exactly the limit of 29,360,128, which is still
    // allowed. The two amounts for "ui" are added up, which puts it first in the message below.
    budget.check("packs.yaml");
    budget.add("fx", 1);
    try {
        budget.check("packs.yaml");
        FAIL() << "one pixel more than the game can hold";
    } catch (const ContentFault& fault) {
        EXPECT_STREQ(fault.what(),
                     "packs.yaml: all pages together have 29360129 pixels, and the game can hold 29360128. "
                     "The largest packs: ui 15360128, cat 14000000, fx 1");
    }
}

} // namespace quintfell
