/*
 * Checks how vector clips become frames, by loading small SVG drawings through FrameLoader and
 * reading the result as letters. Replacing an asset under the same name makes a listening loader
 * draw anew. The tests also cover a lost GPU context, size limits and drawings that fail.
 */
#include "core/text/concat.h"
#include "display/frames/frame_loader.h"
#include "graphics/picture.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/letters.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;
using testing::HasSubstr;

static void setClip(std::string_view name, std::string_view viewBox, std::string_view inside) {
    const std::string svg =
        concat("<svg xmlns='http://www.w3.org/2000/svg' viewBox='", viewBox, "'>", inside, "</svg>");
    TestResources::asset(name, "clip", {svg.begin(), svg.end()});
}

// Numbers the groups from 1, like the frame ids in the drawing of a and b.
static std::string emptyFrames(int count) {
    std::string groups;
    for (int i = 1; i <= count; ++i)
        groups += concat("<g id='frame", i, "'/>");
    return groups;
}

// A drawing of two frames, whose colours stand for the letters a and b.
static constexpr std::string_view A_AND_B = "<g id='frame1'><path fill='#0a0a0a' d='M1 0h1v1h-1z'/></g>"
                                            "<g id='frame2'><path fill='#131313' d='M3 0h1v1h-1z'/></g>";

TEST(Rasterizer, DrawsEachFrameOfAClipInItsPlaceAndAnewWhenItWasReloaded) {
    int calls = 0;
    FrameLoader loader([&] { ++calls; });
    setClip("clip", "1 0 3 1", A_AND_B);
    loader.load("clip");
    const auto look = [&] {
        Letters rows;
        for (const Frame& frame : *loader.frames())
            rows.push_back(drawLetters(Picture(frame), 4, 1)[0]);
        return rows;
    };
    // The view box starts at x 1, yet a and b keep columns 1 and 3 of the drawing.
    EXPECT_THAT(look(), ElementsAre(" a  ", "   b"));
    EXPECT_EQ(loader.frame().originalBound, (Rectangle{1, 0, 3, 1}));

    // Textures lose their content with the context, so the same frames must be filled again before
    // they can be drawn.
    GpuDevice::instance().loseContext();
    GpuDevice::instance().restoreContext();
    EXPECT_THAT(look(), ElementsAre(" a  ", "   b"));

    FrameLoader other([] {});
    other.load("clip");
    EXPECT_EQ(other.frames(), loader.frames()) << "drawn once for all";

    calls = 0;
    // Without frame groups the whole drawing becomes one frame.
    setClip("clip", "0 0 2 1", "<path fill='#131313' d='M0 0h2v1h-2z'/>");
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(look(), ElementsAre("bb  "));
}

TEST(Rasterizer, CutsOffWhatIsTooLarge) {
    Log log;
    setClip("banner", "0 0 3000 1", "<path fill='#0a0a0a' d='M0 0h2v1h-2z'/>");
    FrameLoader loader([] {});
    loader.load("banner");
    EXPECT_THAT(log.take(), testing::Contains("E [Texture too big][3000x1][banner][cropped]"));
    EXPECT_EQ(loader.frame().originalBound, (Rectangle{0, 0, 2048, 1}));
    // Squeezing 3000 pixels into 2048 would shrink the two columns to about 1.4.
    EXPECT_THAT(drawLetters(Picture(loader.frame()), 4, 1), ElementsAre("aa  ")) << "not squeezed";
}

TEST(Rasterizer, ABrokenClipFailsAloneAndTheLogNamesIt) {
    setClip("good", "1 0 3 1", A_AND_B);
    // An unclosed group, a width of half a pixel, and five frames of 2048 by 2048, about 21
    // million pixels together.
    const std::pair<std::string, std::string> cases[] = {
        {"0 0 3 1", "<g>"},
        {"0 0 0.5 1", ""},
        {"0 0 2048 2048", emptyFrames(5)},
    };
    for (const auto& [viewBox, inside] : cases) {
        Log log;
        setClip("bad", viewBox, inside);
        int calls = 0;
        FrameLoader bad([&] { ++calls; });
        bad.load("bad");
        EXPECT_EQ(calls, 1);
        EXPECT_FALSE(bad.available());
        EXPECT_THAT(log.take(), ElementsAre(HasSubstr("[bad]"))) << inside.substr(0, 40);

        // Loaded after the failure, the good clip still gets both frames.
        FrameLoader good([] {});
        good.load("good");
        EXPECT_EQ(good.frames()->size(), 2);
    }
}

} // namespace quintfell
