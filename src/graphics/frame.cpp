#include "graphics/frame.h"

namespace quintfell {

const Frame& Frame::empty() {
    static const Frame frame = whole(Texture::fromBitmap({1, 1, {255, 255, 255, 255}}));
    return frame;
}

Frame Frame::whole(std::shared_ptr<Texture> texture) {
    const Rectangle all{0, 0, static_cast<double>(texture->width()), static_cast<double>(texture->height())};
    return {std::move(texture), all, {}, all, 1};
}

Frame Frame::cut(const Rectangle& part, const Rectangle& bound, Point partOffset, double partScale) const {
    return {texture, {region.x + part.x, region.y + part.y, part.width, part.height}, partOffset, bound, partScale};
}

} // namespace quintfell
