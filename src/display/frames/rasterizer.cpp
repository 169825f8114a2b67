/*
 * Draws each frame group of a clip into a texture page of its own and keeps the list in the clip,
 * so that later calls return the same one. The total size is checked before the first page is
 * made. Bad data is remembered as an empty list and isn't drawn again, while a GPU error isn't
 * remembered.
 */
#include "display/frames/rasterizer.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/picture/drawing.h"
#include "resources/vector_clip.h"

#include <algorithm>

namespace quintfell {

static constexpr int LONGEST_SIDE = 2048;
static constexpr double MOST_PIXELS = 16 * 1024 * 1024; // for all frames of a clip, which is 64 MB

static Frame drawFrame(const VectorClip& clip, const std::string& group) {
    // The clip owns its pages, so a page's callback may hold the drawing but not the clip itself.
    const auto draw = [drawing = clip.drawing, scale = clip.scale, group] {
        return drawing->draw(scale, group, LONGEST_SIDE);
    };
    const std::shared_ptr<Texture> page = Texture::fromBitmap(draw());
    // The page keeps this callback, so the callback holds a raw pointer to the page: a shared one
    // would make the page own itself, and it would not be freed.
    page->onRestore([page = page.get(), draw] { page->upload(draw()); }).keepForever();

    const Rectangle& bound = clip.drawing->bound();
    Frame frame = Frame::whole(page);
    frame.offset = {bound.x, bound.y};
    // Divides by the scale to get from pixels back to the units of the clip: a page 300 pixels
    // wide at scale 1.5 covers 200.
    frame.originalBound = {bound.x, bound.y, page->width() / clip.scale, page->height() / clip.scale};
    frame.scale = clip.scale;
    return frame;
}

static std::vector<Frame> drawFrames(const VectorClip& clip) {
    const double width = clip.drawing->bound().width * clip.scale;
    const double height = clip.drawing->bound().height * clip.scale;
    if (std::max(width, height) > LONGEST_SIDE)
        Logger::error(concat("[Texture too big][", width, "x", height, "][", clip.name, "][cropped]"));

    const std::vector<std::string>& groups = clip.drawing->frames();
    // Counts the sides as cropped. At the full 2048 x 2048 a frame has 4,194,304 pixels, so four
    // frames just reach the limit and a fifth is refused.
    const double pixels = std::min<double>(width, LONGEST_SIDE) * std::min<double>(height, LONGEST_SIDE);
    if (pixels * static_cast<double>(groups.size()) > MOST_PIXELS)
        throw DataError(concat(groups.size(), " frames of this size are too many"));

    std::vector<Frame> frames;
    frames.reserve(groups.size());
    for (const std::string& group : groups)
        frames.push_back(drawFrame(clip, group));
    return frames;
}

FrameList Rasterizer::rasterize(const VectorClip& clip) {
    if (clip.frames)
        return clip.frames;
    try {
        clip.frames = std::make_shared<const std::vector<Frame>>(drawFrames(clip));
    } catch (const GpuError&) {
        return std::make_shared<const std::vector<Frame>>(); // the reason has been logged; the next call tries again
    } catch (const DataError& fault) {
        Logger::error(concat("[Rasterizer][", clip.name, "] ", fault.what()));
        clip.frames = std::make_shared<const std::vector<Frame>>();
    }
    return clip.frames;
}

} // namespace quintfell
