/*
 * Checks on drawn pixels how a mask limits and fades the content of a node. The fixture puts the
 * masked node at (1, 1) on a stage, so a pixel of the bitmap lies one further right and down than
 * the same point in the node. The tests vary size, stretching, position and GPU state, and where
 * no mask can be applied they expect the full 20 * 20 = 400 pixels of content.
 */
#include "graphics/display_node_masked.h"
#include "graphics/quad_batch.h"
#include "graphics/texture.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/pixels.h"

namespace quintfell {

// Has a red square of 20 by 20 under a mask of 10 by 8. The lower half of the mask is half transparent.
class MaskedTest : public testing::Test {
protected:
    MaskedTest() {
        content.addRectangle({0, 0, 20, 20}, 0xFF0000);
        content.attachTo(masked);
        mask.addRectangle({0, 0, 10, 4}, WHITE);
        mask.addRectangle({0, 4, 10, 4}, WHITE, 0.5);
        masked.attachTo(stage);
        masked.move(1, 1);
    }

    DisplayNode stage;
    DisplayNodeMasked masked;
    QuadBatch content;
    QuadBatch mask;
};

TEST_F(MaskedTest, ContentIsAsOpaqueAsTheMaskAndEndsWithIt) {
    masked.setMask(&mask);
    masked.setAlpha(0.5);
    // At scale 2 the mask covers pixels 2 to 21 across and 2 to 17 down. The last of them lies in
    // its lower half, so the two alphas multiply to 0.25, which is 0x40.
    const Bitmap bitmap = drawToBitmap(stage, 40, 40, 2);
    EXPECT_EQ(pixelAt(bitmap, 2, 2), Pixel{0x80000080});
    EXPECT_EQ(pixelAt(bitmap, 21, 17), Pixel{0x40000040});
    EXPECT_EQ(coveredArea(bitmap), 20 * 16);
}

TEST_F(MaskedTest, TheMaskIsStretchedToAGivenSizeAndContentBesideItStays) {
    masked.setMask(&mask);
    // Cuts the content to 15 by 12. The two pixels looked at are (14, 7) and (0, 11) in the node,
    // right of the mask's 10 and below its 8, so they are faded just when the mask is stretched
    // that way.
    masked.setRenderTextureSize(15, 12);
    const std::tuple<DisplayNodeMasked::MaskScaling, Pixel, Pixel> cases[] = {
        // The pixel that only a wider mask reaches, and the pixel that only a higher mask reaches
        {DisplayNodeMasked::MaskScaling::NONE, {0xFF0000FF}, {0xFF0000FF}},
        {DisplayNodeMasked::MaskScaling::HORIZONTAL, {0x80000080}, {0xFF0000FF}},
        {DisplayNodeMasked::MaskScaling::VERTICAL, {0xFF0000FF}, {0x80000080}},
    };
    for (const auto& [scaling, right, bottom] : cases) {
        masked.setMaskScalingMode(scaling);
        const Bitmap bitmap = drawToBitmap(stage, 20, 20);
        EXPECT_EQ(pixelAt(bitmap, 15, 8), right);
        EXPECT_EQ(pixelAt(bitmap, 1, 12), bottom);
        EXPECT_EQ(coveredArea(bitmap), 15 * 12);
    }
}

TEST_F(MaskedTest, LooksBetweenPixelsAsItDoesOnOne) {
    masked.setMask(&mask);
    const Bitmap expected = drawToBitmap(stage, 20, 20);
    // Lands on the whole pixel (1, 1) again, where the expected bitmap was drawn.
    masked.move(1.4, 0.7);
    EXPECT_EQ(drawToBitmap(stage, 20, 20).pixels, expected.pixels);
}

TEST_F(MaskedTest, AMaskAwayFromTheOriginShowsNoMoreThanItsOwnSize) {
    mask.move(5, 0);
    masked.setMask(&mask);
    masked.setMaskScalingMode(DisplayNodeMasked::MaskScaling::HORIZONTAL);
    const Bitmap bitmap = drawToBitmap(stage, 30, 20);
    // The area shown starts at the node's origin and not at the mask's. Its first 5 columns lie
    // beside the moved mask and stay opaque, and the mask fades the rest.
    EXPECT_EQ(coveredArea(bitmap), 10 * 8);
    EXPECT_EQ(pixelAt(bitmap, 4, 7), Pixel{0xFF0000FF});
    EXPECT_EQ(pixelAt(bitmap, 7, 7), Pixel{0x80000080}) << "nor is it stretched without a size that was set";
}

TEST_F(MaskedTest, ContentIsShownAsItIsWithoutAMaskWorthTheName) {
    masked.setMask(&mask);
    masked.setEnabled(false);
    EXPECT_EQ(coveredArea(drawToBitmap(stage, 30, 30)), 400);
    masked.setEnabled(true);
    // A size of 4 by 100 turns the masking off, instead of cutting the content to 4 columns.
    masked.setRenderTextureSize(4, 100);
    EXPECT_EQ(coveredArea(drawToBitmap(stage, 30, 30)), 400);
    masked.setRenderTextureSize(0, 0);
    masked.setMask(nullptr);
    EXPECT_EQ(coveredArea(drawToBitmap(stage, 30, 30)), 400);
}

TEST_F(MaskedTest, ContentIsShownAsItIsWhereTheGpuHasNoRoom) {
    const int longestSide = GpuDevice::instance().longestSide();
    masked.setMask(&mask);
    masked.setRenderTextureSize(40, 40);
    const auto screen = Texture::renderTarget(30, 30);
    // A side of 40 is now too long for the texture that masking needs. The old limit returns
    // before the check, so that later tests are not affected.
    GpuDevice::instance().limitSides(30);
    TreePainter().drawInto(*screen, stage, 1);
    GpuDevice::instance().limitSides(longestSide);
    EXPECT_EQ(coveredArea(screen->read()), 400);
}

TEST_F(MaskedTest, ComesBackAfterTheGpuContextWasLostAlsoWhenFrozen) {
    masked.setMask(&mask);
    for (const bool frozen : {false, true}) {
        // The stage stays frozen for both drawings of the second round, so a frozen picture must
        // be made anew after the loss as well.
        if (frozen)
            stage.freeze();
        EXPECT_EQ(coveredArea(drawToBitmap(stage, 20, 20)), 80);
        GpuDevice::instance().loseContext();
        GpuDevice::instance().restoreContext();
        EXPECT_EQ(coveredArea(drawToBitmap(stage, 20, 20)), 80);
    }
}

} // namespace quintfell
