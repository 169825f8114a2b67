#include "core/text/base64.h"
#include "core/text/concat.h"
#include "platform/picture/drawing.h"
#include "tests/support/picture_files.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

#include <fstream>

namespace quintfell {

TEST(Drawing, ReadsNothingOutsideItself) {
    const TemporaryFolder folder;
    const std::string path = (folder.path() / "secret.png").string();
    const Value::Bytes png = pngFile({255, 0, 0, 255, 255, 255, 255, 255});
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), std::ssize(png));

    const auto alphaWith = [](const std::string& picture) {
        const Drawing drawing(concat("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 2 1'><image width='2' "
                                     "height='1' href='",
                                     picture, "'/></svg>"));
        return int{drawing.draw(1).at(0, 0)[3]};
    };
    EXPECT_EQ(alphaWith("data:image/png;base64," + byteArrayToBase64(png)), 255);
    EXPECT_EQ(alphaWith("file://" + path), 0);
    EXPECT_EQ(alphaWith(path), 0);
}

} // namespace quintfell
