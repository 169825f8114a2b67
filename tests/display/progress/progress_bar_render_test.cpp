#include "display/progress/progress_bar_render.h"
#include "tests/support/letters.h"

#include <gmock/gmock.h>

namespace quintfell {

using Type = ProgressBarRender::Type;

TEST(ProgressBarRender, FillsWithCapsAndAStretchedCentre) {
    struct Case {
        double progress;
        const char* horizontal;
        const char* vertical;
        const char* cropped;
    };
    for (const Case& expected : {
             Case{0, "          ", "          ", "          "},
             Case{0.2, "az        ", "        az", "ab        "},
             Case{0.4, "abyz      ", "      abyz", "abxx      "},
             Case{0.7, "abxxxyz   ", "   abxxxyz", "abxxxxx   "},
             Case{0.9, "abxxxxxyz ", " abxxxxxyz", "abxxxxxxy "},
             Case{1, "abxxxxxxyz", "abxxxxxxyz", "abxxxxxxyz"},
         }) {
        for (const auto& [type, shown] : {std::pair{Type::HORIZONTAL, expected.horizontal},
                                          {Type::VERTICAL, expected.vertical},
                                          {Type::CROPPED, expected.cropped}}) {
            const bool column = type == Type::VERTICAL;
            ProgressBarRender bar(type, column ? 0 : 10, column ? 10 : 0, 0);
            if (column)
                bar.setResources(letterFrame({"a", "b"}), letterFrame({"x"}), letterFrame({"y", "z"}));
            else
                bar.setResources(letterFrame({"ab"}), letterFrame({"x"}), letterFrame({"yz"}));
            bar.setProgress(0, expected.progress);
            std::string line;
            for (const std::string& row : drawLetters(bar, column ? 1 : 10, column ? 10 : 1))
                line += row;
            EXPECT_EQ(line, shown) << expected.progress;
        }
    }
}

} // namespace quintfell
