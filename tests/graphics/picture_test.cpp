#include "graphics/picture.h"
#include "tests/support/letters.h"
#include "tests/support/pixels.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

// Returns a picture of 6 by 2 without its transparent border: two pixels on the left and one on the right.
static Frame trimmed() {
    return letterFrame({"qabcq", "qdefq"}).cut({1, 0, 3, 2}, {0, 0, 6, 2}, {2, 0}, 1);
}

TEST(Picture, ACropShowsItsPartWhereItLiesInTheWhole) {
    Picture picture(trimmed());
    EXPECT_THAT(drawLetters(picture, 7, 2), ElementsAre("  abc  ", "  def  "));
    picture.crop({0.5, 0, 0.5, 0.5});
    EXPECT_THAT(drawLetters(picture, 7, 2), ElementsAre("   bc  ", "       "));
    EXPECT_EQ(picture.bounds(), (Rectangle{0, 0, 6, 2})) << "layouts go by the whole picture";

    picture.update(letterFrame({"wxyz", "stuv"}));
    EXPECT_THAT(drawLetters(picture, 7, 1), ElementsAre("  yz   "));
    picture.crop({0, 0, 0, 1});
    EXPECT_THAT(drawLetters(picture, 7, 1), ElementsAre("       "));
}

TEST(Picture, ARegionStoredSmallerIsStretchedOverItsBound) {
    const Picture picture(letterFrame({"a"}).cut({0, 0, 1, 1}, {1, 0, 3, 2}, {}, 3));
    EXPECT_THAT(drawLetters(picture, 5, 3), ElementsAre(" aaa ", " aaa ", "     "));
}

TEST(Picture, FitsIntoABoxWithoutGrowing) {
    struct Case {
        double width;
        double height;
        Rectangle bounds;
    };
    for (const auto& [width, height, bounds] :
         {Case{100, 100, {0, 25, 100, 50}}, Case{400, 400, {100, 150, 200, 100}}, Case{0, 100, {0, 0, 200, 100}}}) {
        Frame frame = letterFrame({"a"});
        frame.originalBound = {0, 0, 200, 100};
        Picture picture(frame);
        picture.move(10, 10);
        picture.fitInner(width, height);
        EXPECT_EQ(picture.bounds(), bounds) << width;
    }
}

TEST(Picture, ASizeOfNothingLeavesTheAxisAlone) {
    Picture picture(letterFrame({"ab"}));
    picture.setSize(0, 3);
    EXPECT_THAT(drawLetters(picture, 3, 4), ElementsAre("ab ", "ab ", "ab ", "   "));
    picture.setSmoothing(false);
    picture.setHeight(2);
    picture.setWidth(4);
    EXPECT_THAT(drawLetters(picture, 4, 4), ElementsAre("aabb", "aabb", "    ", "    "));
}

TEST(Picture, AnotherOneTakesItsPlaceInTheTree) {
    DisplayNode tree;
    Picture first(letterFrame({"a"}));
    Picture second(letterFrame({"b"}));
    Picture third(letterFrame({"c"}));
    for (Picture* picture : {&first, &second, &third})
        picture->attachTo(tree);
    third.replaceBy(first);
    EXPECT_THAT(tree.children(), ElementsAre(&second, &first));
    EXPECT_EQ(&third.replaceBy(second), &second);
    EXPECT_THAT(tree.children(), ElementsAre(&second, &first));
}

TEST(Picture, ItsOpacityComesOnTopOfThatOfItsNode) {
    Picture picture;
    picture.setAlpha(0.5);
    picture.applyAlpha(0.5);
    EXPECT_EQ(pixelAt(drawToBitmap(picture, 1, 1), 0, 0), Pixel{0x40404040});
}

} // namespace quintfell
