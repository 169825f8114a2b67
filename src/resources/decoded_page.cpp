#include "resources/decoded_page.h"

#include "core/serialization/byte_reader.h"
#include "platform/picture/astc.h"
#include "platform/picture/picture_decoder.h"

#include <algorithm>
#include <array>
#include <functional>

namespace quintfell {

// Returns a copy with an eighth of each side, but at least one pixel. Each pixel is the mean of only the diagonal of
// its block, because every page needs such a copy and it is only visible for a moment.
static Bitmap reduced(const Bitmap& bitmap) {
    constexpr int SCALE = 8;
    Bitmap copy = Bitmap::transparent(std::max(bitmap.width / SCALE, 1), std::max(bitmap.height / SCALE, 1));
    for (int y = 0; y < copy.height; ++y)
        for (int x = 0; x < copy.width; ++x) {
            std::array<int, 4> sums{};
            for (int i = 0; i < SCALE; ++i) {
                const std::uint8_t* pixel = bitmap.at(x * SCALE + i % bitmap.width, y * SCALE + i % bitmap.height);
                std::transform(sums.begin(), sums.end(), pixel, sums.begin(), std::plus());
            }
            std::ranges::transform(sums, copy.at(x, y), [](int sum) { return static_cast<std::uint8_t>(sum / SCALE); });
        }
    return copy;
}

DecodedPage DecodedPage::read(const Value& file, Format format) {
    if (format == Format::ASTC_FOR_GPU)
        return {.reducedCopy = Bitmap::transparent(1, 1), .compressed = file};
    DecodedPage page;
    try {
        page.pixels =
            format == Format::ASTC ? decodeAstc(AstcPicture::read(file.bytes())) : decodePicture(file.bytes());
        page.reducedCopy = reduced(page.pixels);
    } catch (const DataError& fault) {
        page.error = fault.what();
    }
    return page;
}

} // namespace quintfell
