#include "core/serialization/read_file.h"
#include "core/text/bytes.h"
#include "platform/store/partial_file.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

#include <system_error>

namespace quintfell {

TEST(PartialFile, GetsItsNameOnceItIsWholeAndLeavesNothingBehindOtherwise) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.path() / "new/archive";
    for (const bool isWhole : {false, true}) {
        PartialFile archive(file);
        archive.write(bytesOf("chive"), 2);
        archive.write(bytesOf("ar"), 0);
        EXPECT_FALSE(std::filesystem::exists(file));
        EXPECT_TRUE(!isWhole || archive.keep());
    }
    EXPECT_EQ(textOf(readFile(file)), "archive");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1);
    EXPECT_THROW(PartialFile(file / "in a file"), std::system_error);
}

} // namespace quintfell
