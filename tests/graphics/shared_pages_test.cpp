#include "graphics/picture.h"
#include "graphics/shared_pages.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/pixels.h"

#include <random>

namespace quintfell {

// A picture of a single colour.
struct Kept {
    Pixel color;
    std::shared_ptr<const Frame> frame;

    Kept(int width, int height, std::uint32_t rgba) : color{rgba} {
        Bitmap bitmap{width, height, {}};
        for (int i = 0; i < width * height; ++i)
            for (int shift = 24; shift >= 0; shift -= 8)
                bitmap.pixels.push_back(static_cast<std::uint8_t>(rgba >> shift));
        frame = SharedPages::add(bitmap);
    }

    bool looksRight() const {
        const int width = static_cast<int>(frame->region.width);
        const int height = static_cast<int>(frame->region.height);
        const Bitmap drawn = drawToBitmap(Picture(*frame), width, height);
        for (const auto& [x, y] : {std::pair(0, 0), {width - 1, 0}, {0, height - 1}, {width - 1, height - 1}})
            if (pixelAt(drawn, x, y) != color)
                return false;
        return true;
    }
};

TEST(SharedPages, PicturesThatComeAndGoNeverCoverEachOther) {
    std::mt19937 random(1);
    std::vector<Kept> pictures;
    for (int i = 0; i < 600; ++i) {
        if (pictures.size() > 100)
            pictures.erase(pictures.begin() + static_cast<std::ptrdiff_t>(random() % pictures.size()));
        const int width = 1 + static_cast<int>(random() % 200);
        pictures.emplace_back(i % 100 == 0 ? 1500 : width, 10 + static_cast<int>(random() % 50), random() | 0xFF);
    }
    EXPECT_TRUE(std::ranges::all_of(pictures, &Kept::looksRight));

    GpuDevice::instance().loseContext();
    pictures.emplace_back(20, 20, 0xFF0000FF);
    GpuDevice::instance().restoreContext();
    EXPECT_TRUE(std::ranges::all_of(pictures, &Kept::looksRight));
}

TEST(SharedPages, WhatAFrozenNodeStillShowsStaysInItsPlace) {
    DisplayNode tree;
    auto old = std::make_unique<Kept>(20, 20, 0xFF0000FF);
    {
        Picture picture(*old->frame);
        picture.attachTo(tree);
        tree.freeze();
        drawToBitmap(tree, 20, 20);
    }
    old.reset();
    const Kept fresh(20, 20, 0x00FF00FF);
    EXPECT_EQ(pixelAt(drawToBitmap(tree, 20, 20), 10, 10), Pixel{0xFF0000FF});

    tree.unfreeze();
    const Rectangle taken = fresh.frame->region;
    const Kept next(20, 20, 0x0000FFFF);
    EXPECT_LT(next.frame->region.x, taken.x);
}

TEST(SharedPages, AnEnlargedPictureShowsNothingOfItsNeighbours) {
    const Kept left(10, 10, 0xFF0000FF);
    const Kept empty(10, 10, 0);
    const Kept right(10, 10, 0xFF0000FF);
    const Kept below(1020, 10, 0xFF0000FF);
    EXPECT_EQ(coveredArea(drawToBitmap(Picture(*empty.frame), 40, 40, 4)), 0);
}

} // namespace quintfell
