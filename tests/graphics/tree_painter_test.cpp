#include "graphics/picture.h"
#include "graphics/quad_batch.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/allocations.h"
#include "tests/support/pixels.h"

#include <array>
#include <list>
#include <numbers>

namespace quintfell {

// A rectangle of one colour.
class Plate : public QuadBatch {
public:
    Plate(DisplayNode& parent, const Rectangle& place, Color color, double opacity = 1) {
        addRectangle(place, color, opacity);
        attachTo(parent);
    }
};

TEST(TreePainter, PlacesAndTintsEachNodeInItsParent) {
    DisplayNode tree;
    DisplayNode turned;
    turned.setTransform(Transform::compose(10, 0, std::numbers::pi / 2, 2, 1, 0.5));
    turned.attachTo(tree);
    const Plate plate(turned, {1, 2, 3, 4}, 0xFF8040, 0.5);
    const Bitmap bitmap = drawToBitmap(tree, 20, 20, 2);

    // The node "turned" stretches the plate to twice its width, turns it around the node's origin and moves it. Two
    // pixels are one unit.
    EXPECT_EQ(pixelAt(bitmap, 8, 4), Pixel{0x40201040});
    EXPECT_EQ(pixelAt(bitmap, 15, 15), Pixel{0x40201040});
    EXPECT_EQ(coveredArea(bitmap), 8 * 12);
}

TEST(TreePainter, LeavesOutWhatIsHiddenOrFullyTransparent) {
    DisplayNode tree;
    DisplayNode hidden;
    hidden.setVisible(false);
    hidden.attachTo(tree);
    DisplayNode transparent;
    transparent.setAlpha(0);
    transparent.attachTo(tree);
    const Plate first(hidden, {0, 0, 4, 4}, WHITE);
    const Plate second(transparent, {4, 0, 4, 4}, WHITE);
    EXPECT_EQ(coveredArea(drawToBitmap(tree, 8, 8)), 0);
}

TEST(TreePainter, MixesColoursByTheBlendModeOfTheNearestNodeThatHasOne) {
    struct Case {
        BlendMode mode;
        std::uint32_t result;
    };
    // A half transparent dark blue over an opaque orange
    for (const auto& [mode, result] :
         {Case{BlendMode::NONE, 0x00104080}, Case{BlendMode::NORMAL, 0x805060FF}, Case{BlendMode::ADD, 0xFF9080FF},
          Case{BlendMode::MULTIPLY, 0x804830FF}, Case{BlendMode::SCREEN, 0xFF8870FF},
          Case{BlendMode::ERASE, 0x80402080}, Case{BlendMode::MASK, 0x80402080}}) {
        DisplayNode tree;
        const Plate below(tree, {0, 0, 2, 2}, 0xFF8040);
        DisplayNode holder;
        holder.setBlendMode(mode);
        holder.attachTo(tree);
        const Plate above(holder, {0, 0, 2, 2}, 0x002080, 0.5);
        EXPECT_EQ(pixelAt(drawToBitmap(tree, 2, 2), 0, 0), Pixel{result}) << toString(mode);
    }
}

TEST(TreePainter, DrawsOnlyInsideAllClipRectanglesAbove) {
    DisplayNode tree;
    DisplayNode outer;
    outer.setClipRect(Rectangle{2, 2, 10, 10});
    outer.attachTo(tree);
    DisplayNode inner;
    inner.move(8, 0);
    inner.setClipRect(Rectangle{0, 0, 100, 5});
    inner.attachTo(outer);
    const Plate clipped(inner, {0, 0, 20, 20}, WHITE);
    const Plate free(tree, {0, 15, 1, 1}, WHITE);
    const Bitmap bitmap = drawToBitmap(tree, 20, 20);
    EXPECT_EQ(coveredArea(bitmap), 4 * 3 + 1);
    EXPECT_EQ(pixelAt(bitmap, 8, 2), Pixel{0xFFFFFFFF});
}

TEST(TreePainter, AFrozenNodeKeepsItsInsideAndFollowsItsOwnPlacement) {
    DisplayNode tree;
    DisplayNode frozen;
    frozen.attachTo(tree);
    frozen.setClipRect(Rectangle{0, 0, 4, 1});
    DisplayNode inside;
    inside.move(1, 0);
    inside.setClipRect(Rectangle{0, 0, 2, 2});
    inside.attachTo(frozen);
    const Plate plate(inside, {0, 0, 4, 4}, 0xFF0000);
    frozen.freeze();
    EXPECT_EQ(coveredArea(drawToBitmap(tree, 8, 8)), 2);

    inside.detachFromParent();
    frozen.move(3, 3);
    frozen.setAlpha(0.5);
    const Bitmap moved = drawToBitmap(tree, 8, 8);
    EXPECT_EQ(coveredArea(moved), 2);
    EXPECT_EQ(pixelAt(moved, 4, 3), Pixel{0x80000080});
    EXPECT_EQ(coveredArea(drawToBitmap(tree, 16, 16, 2)), 8) << "also in a window of another size";

    frozen.unfreeze();
    EXPECT_EQ(coveredArea(drawToBitmap(tree, 8, 8)), 0);
}

TEST(TreePainter, ShowsPixelsOfAPageSharpOrSmooth) {
    const auto page = Texture::fromBitmap({2, 1, {255, 0, 0, 255, 0, 0, 255, 255}});
    Picture picture(Frame::whole(page));
    picture.setSize(8, 4);
    EXPECT_EQ(pixelAt(drawToBitmap(picture, 8, 4), 3, 2), Pixel{0x9F0060FF});
    picture.setSmoothing(false);
    const Bitmap sharp = drawToBitmap(picture, 8, 4);
    EXPECT_EQ(pixelAt(sharp, 3, 2), Pixel{0xFF0000FF});
    EXPECT_EQ(pixelAt(sharp, 4, 2), Pixel{0x0000FFFF});
}

TEST(TreePainter, DrawsAPageInOneGoUnlessAnotherLiesBetweenItsPictures) {
    const std::array pages{Texture::fromBitmap({1, 1, {255, 0, 0, 255}}),
                           Texture::fromBitmap({1, 1, {0, 0, 255, 255}})};
    struct Case {
        std::vector<double> places; // places of pictures that are two pixels wide, red and blue in turn
        std::size_t runs;
        std::string seen;
    };
    for (const auto& [places, runs, seen] : {Case{{0, 2, 4, 6}, 2, "rrbbrrbb"}, Case{{0, 1, 3, 4}, 2, "rbbrbb"},
                                             Case{{0, 1, 2, 5}, 3, "rbrr bb"}, Case{{0, 1, 2, 3}, 4, "rbrbb"}}) {
        DisplayNode tree;
        std::list<Picture> pictures;
        for (const double x : places) {
            Picture& picture = pictures.emplace_back(Frame::whole(pages[pictures.size() % 2]));
            picture.setSize(2, 1);
            picture.move(x, 0);
            picture.attachTo(tree);
        }
        const auto target = Texture::renderTarget(static_cast<int>(seen.size()), 1);
        TreePainter painter;
        painter.drawInto(*target, tree, 1);
        const Bitmap bitmap = target->read();
        std::string drawn;
        for (int x = 0; x < bitmap.width; ++x)
            drawn += bitmap.at(x, 0)[0] ? 'r' : bitmap.at(x, 0)[2] ? 'b' : ' ';
        EXPECT_EQ(drawn, seen);
        EXPECT_EQ(painter.counts().runs, runs) << seen;
    }
}

TEST(TreePainter, ASteadySceneTakesNoMemory) {
    DisplayNode tree;
    std::vector<std::unique_ptr<Picture>> pictures;
    for (int i = 0; i < 100; ++i) {
        pictures.push_back(std::make_unique<Picture>());
        pictures.back()->attachTo(tree);
    }
    pictures[3]->setClipRect(Rectangle{0, 0, 1, 1});
    pictures[4]->setBlendMode(BlendMode::ADD);
    pictures[5]->freeze();
    TreePainter painter;
    const auto frame = [&] {
        for (const auto& picture : pictures)
            picture->move(picture->x() + 0.1, 0);
        painter.drawOnWindow(tree, 1, 0);
    };
    // Without the GPU context everything runs except the driver, whose allocations can't be avoided.
    GpuDevice::instance().loseContext();
    frame();
    EXPECT_EQ(countAllocations(frame), 0U);
    GpuDevice::instance().restoreContext();
}

TEST(TreePainter, EverythingComesBackAfterTheGpuContextWasLost) {
    const Bitmap pixel{1, 1, {0, 255, 0, 255}};
    const auto page = Texture::fromBitmap(pixel);
    const Subscription restore = page->onRestore([&] { page->upload(pixel); });
    DisplayNode tree;
    const Plate plate(tree, {0, 0, 1, 1}, 0xFF0000);
    Picture picture(Frame::whole(page));
    picture.move(1, 0);
    picture.attachTo(tree);
    GpuDevice& device = GpuDevice::instance();

    device.loseContext();
    EXPECT_FALSE(page->loaded());
    EXPECT_EQ(coveredArea(drawToBitmap(tree, 2, 1)), 0);
    device.restoreContext();
    const Bitmap bitmap = drawToBitmap(tree, 2, 1);
    EXPECT_EQ(pixelAt(bitmap, 0, 0), Pixel{0xFF0000FF});
    EXPECT_EQ(pixelAt(bitmap, 1, 0), Pixel{0x00FF00FF});
}

} // namespace quintfell
