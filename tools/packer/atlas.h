#pragma once

#include "tools/packer/page_picture.h"

#include <string>
#include <vector>

namespace quintfell {

// A page with several pictures.
struct AtlasPage {
    static constexpr int LARGEST_SIDE = 2048;

    struct Entry {
        std::string id;
        Value description; // includes the frames with their places
    };

    Bitmap pixels;
    std::vector<Entry> entries;

    // Places the pictures on as many pages as needed. The pictures of one folder stay on the same page, because all
    // pieces of a panel are drawn in one call.
    static std::vector<AtlasPage> arrange(const std::vector<std::vector<PagePicture>>& folders);
};

} // namespace quintfell
