/*
 * Builds frames from whole textures or from parts of other frames, and supplies one shared white
 * pixel as the empty frame.
 */
#include "graphics/frame.h"

namespace quintfell {

static Frame whitePixel() {
    static const Bitmap pixel{1, 1, {255, 255, 255, 255}};
    Frame frame = Frame::whole(Texture::fromBitmap(pixel));
    // The callback takes a plain pointer, because a shared one held by the texture's own callback
    // would keep the texture alive. The bitmap is static, so it still exists when the callback
    // runs.
    frame.texture->onRestore([page = frame.texture.get()] { page->upload(pixel); }).keepForever();
    return frame;
}

const Frame& Frame::empty() {
    static const Frame frame = whitePixel();
    return frame;
}

Frame Frame::whole(std::shared_ptr<Texture> texture) {
    const Rectangle all{0, 0, static_cast<double>(texture->width()), static_cast<double>(texture->height())};
    return {std::move(texture), all, {}, all, 1};
}

// The part is relative to this region: with a region at (100, 50), a part at (10, 20) starts at
// (110, 70) on the page. This frame's own offset and scale aren't carried over, and the part isn't
// clipped to the region.
Frame Frame::cut(const Rectangle& part, const Rectangle& bound, Point partOffset, double partScale) const {
    return {texture, {region.x + part.x, region.y + part.y, part.width, part.height}, partOffset, bound, partScale};
}

} // namespace quintfell
