#include "tools/packer/atlas.h"

#include "tools/packer/content_fault.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <numeric>
#include <optional>
#include <utility>

namespace quintfell {

namespace {

struct Box {
    int x;
    int y;
    int width;
    int height;

    int right() const { return x + width; }
    int bottom() const { return y + height; }

    bool meets(const Box& other) const {
        return x < other.right() && other.x < right() && y < other.bottom() && other.y < bottom();
    }

    bool contains(const Box& other) const {
        return x <= other.x && y <= other.y && right() >= other.right() && bottom() >= other.bottom();
    }
};

// Each picture is surrounded by a copy of its border pixels, so that smoothing never mixes its edge with a neighbour.
constexpr int BORDER = 1;

// Keeps a list of the largest free rectangles, which may overlap, and places each box as high as possible.
class FreeSpace {
public:
    FreeSpace(int width, int height) : m_free{{0, 0, width, height}} {}

    std::optional<Box> take(int width, int height) {
        const Box* best = nullptr;
        for (const Box& box : m_free)
            if (box.width >= width && box.height >= height &&
                (!best || std::pair(box.y, box.x) < std::pair(best->y, best->x)))
                best = &box;
        if (!best)
            return {};
        const Box taken{best->x, best->y, width, height};
        remove(taken);
        return taken;
    }

private:
    void remove(const Box& taken) {
        std::vector<Box> left;
        for (const Box& box : m_free) {
            if (!box.meets(taken)) {
                left.push_back(box);
                continue;
            }
            if (taken.x > box.x)
                left.push_back({box.x, box.y, taken.x - box.x, box.height});
            if (taken.right() < box.right())
                left.push_back({taken.right(), box.y, box.right() - taken.right(), box.height});
            if (taken.y > box.y)
                left.push_back({box.x, box.y, box.width, taken.y - box.y});
            if (taken.bottom() < box.bottom())
                left.push_back({box.x, taken.bottom(), box.width, box.bottom() - taken.bottom()});
        }
        m_free.clear();
        for (std::size_t i = 0; i < left.size(); ++i) {
            const auto isWithin = [&](std::size_t other) {
                return other != i && left[other].contains(left[i]) && (!left[i].contains(left[other]) || other < i);
            };
            bool isSpare = false;
            for (std::size_t other = 0; other < left.size() && !isSpare; ++other)
                isSpare = isWithin(other);
            if (!isSpare)
                m_free.push_back(left[i]);
        }
    }

    std::vector<Box> m_free;
};

using Frames = std::vector<const PagePicture::Frame*>;

// The places of all frames, in their order, and the size of the page that they need.
struct Layout {
    std::vector<Box> places;
    int width = 0;
    int height = 0;
};

// Places the frames on a page of this width. Returns nothing if they don't fit or need more than `mostPixels`.
std::optional<Layout> place(const Frames& frames, int pageWidth,
                            int mostPixels = AtlasPage::LARGEST_SIDE * AtlasPage::LARGEST_SIDE) {
    std::vector<std::size_t> order(frames.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return frames[i]->pixels.height; });

    constexpr int BLOCK = 4; // the size of the blocks of compressed textures, in pixels
    const auto wholeBlocks = [](int length) { return (length + BLOCK - 1) / BLOCK * BLOCK; };
    FreeSpace space(pageWidth, AtlasPage::LARGEST_SIDE);
    Layout layout{std::vector<Box>(frames.size())};
    for (const std::size_t i : order) {
        const auto box = space.take(frames[i]->pixels.width + 2 * BORDER, frames[i]->pixels.height + 2 * BORDER);
        if (!box)
            return {};
        layout.places[i] = *box;
        layout.width = std::max(layout.width, wholeBlocks(box->right()));
        layout.height = std::max(layout.height, wholeBlocks(box->bottom()));
        if (layout.width * layout.height > mostPixels)
            return {};
    }
    return layout;
}

// Tries many widths, because saving memory on the GPU is worth some time in the build. The frames must fit at the
// largest width.
Layout placeOnSmallestPage(const Frames& frames) {
    constexpr int STEP = 32;
    Layout best = *place(frames, AtlasPage::LARGEST_SIDE);
    for (int width = STEP; width < AtlasPage::LARGEST_SIDE; width += STEP)
        if (auto smaller = place(frames, width, best.width * best.height - 1))
            best = std::move(*smaller);
    return best;
}

Frames framesOf(const std::vector<const std::vector<PagePicture>*>& folders) {
    Frames frames;
    for (const auto* folder : folders)
        for (const PagePicture& picture : *folder)
            for (const PagePicture::Frame& frame : picture.frames)
                frames.push_back(&frame);
    return frames;
}

void copyWithBorder(const Bitmap& from, Bitmap& to, const Box& box) {
    for (int y = 0; y < box.height; ++y)
        for (int x = 0; x < box.width; ++x)
            std::memcpy(to.at(box.x + x, box.y + y),
                        from.at(std::clamp(x - BORDER, 0, from.width - 1), std::clamp(y - BORDER, 0, from.height - 1)),
                        4);
}

AtlasPage compose(const std::vector<const std::vector<PagePicture>*>& folders) {
    const Layout layout = placeOnSmallestPage(framesOf(folders));
    AtlasPage page{Bitmap::transparent(layout.width, layout.height), {}};
    auto box = layout.places.begin();
    for (const auto* folder : folders)
        for (const PagePicture& picture : *folder) {
            Value::List frames;
            for (const PagePicture::Frame& frame : picture.frames) {
                copyWithBorder(frame.pixels, page.pixels, *box);
                frames.push_back(frame.describe(box->x + BORDER, box->y + BORDER));
                ++box;
            }
            ValueMap description = picture.description.map();
            if (!frames.empty())
                description.set("frames", std::move(frames));
            page.entries.push_back({picture.id, std::move(description)});
        }
    return page;
}

} // namespace

std::vector<AtlasPage> AtlasPage::arrange(const std::vector<std::vector<PagePicture>>& folders) {
    std::vector<AtlasPage> pages;
    std::vector<const std::vector<PagePicture>*> together;
    const auto fits = [&] { return place(framesOf(together), LARGEST_SIDE).has_value(); };
    for (const auto& folder : folders) {
        together.push_back(&folder);
        if (fits())
            continue;
        together.pop_back();
        if (!together.empty())
            pages.push_back(compose(together));
        together = {&folder};
        if (!fits())
            throw ContentFault(folder.front().id, 0,
                               concat("the pictures of its folder don't fit on one page of ", LARGEST_SIDE, " x ",
                                      LARGEST_SIDE, " pixels: divide the folder"));
    }
    if (!together.empty())
        pages.push_back(compose(together));
    return pages;
}

} // namespace quintfell
