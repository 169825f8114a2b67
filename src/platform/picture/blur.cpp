#include "platform/picture/blur.h"

#include <algorithm>
#include <array>

namespace quintfell {

// Blurs along rows, or along columns if the two steps are swapped. The sum of the box is kept and moves along.
static void blurLines(std::vector<std::uint8_t>& pixels, int lines, int lineStep, int length, int step, int size) {
    std::vector<std::uint8_t> line(static_cast<std::size_t>(length));
    const int before = size / 2;
    for (int start = 0; start < lines * lineStep; start += lineStep)
        for (int part = start; part < start + 4; ++part) {
            for (int i = 0; i < length; ++i)
                line[i] = pixels[part + i * step];
            const auto at = [&](int i) { return static_cast<int>(line[std::clamp(i, 0, length - 1)]); };
            int sum = 0;
            for (int i = -before; i < size - before; ++i)
                sum += at(i);
            for (int i = 0; i < length; ++i) {
                pixels[part + i * step] = static_cast<std::uint8_t>((sum + size / 2) / size);
                sum += at(i + size - before) - at(i - before);
            }
        }
}

Bitmap blurred(Bitmap bitmap, int size) {
    const int width = bitmap.width;
    const int height = bitmap.height;
    if (size <= 0 || std::min(width, height) <= 2 * size)
        return bitmap;
    for (int round = 0; round < 2; ++round) {
        blurLines(bitmap.pixels, height, width * 4, width, 4, size);
        blurLines(bitmap.pixels, width, 4, height, width * 4, size);
    }
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (std::min({x, y, width - 1 - x, height - 1 - y}) < size)
                std::copy_n(std::array<std::uint8_t, 4>{0, 0, 0, 255}.begin(), 4, bitmap.at(x, y));
    return bitmap;
}

} // namespace quintfell
