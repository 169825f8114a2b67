#pragma once

#include "tools/packer/page_picture.h"

#include <string>
#include <vector>

namespace quintfell {

// Pictures laid out on one page.
struct AtlasPage {
    static constexpr int LARGEST_SIDE = 2048;

    struct Entry {
        std::string id;
        Value description; // with the frames and their places
    };

    Bitmap pixels;
    std::vector<Entry> entries;

    // As many pages as are needed. The pictures of one folder stay together: a panel is drawn in one go, which needs
    // all its pieces on one page.
    static std::vector<AtlasPage> arrange(const std::vector<std::vector<PagePicture>>& folders);
};

} // namespace quintfell
