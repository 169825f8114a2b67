#include "tools/packer/atlas.h"

#include "tools/packer/content_fault.h"

#include <algorithm>
#include <cstring>
#include <optional>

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

// Each picture stands in a frame of its own border pixels, so that a smoothed edge never mixes with a neighbour.
constexpr int BORDER = 1;

// Keeps the largest free rectangles, which may overlap, and puts each box where it leaves the narrowest gap.
class FreeSpace {
public:
    FreeSpace(int width, int height) : m_free{{0, 0, width, height}} {}

    std::optional<Box> take(int width, int height) {
        const Box* best = nullptr;
        int narrowest = 0;
        for (const Box& box : m_free) {
            const int gap = std::min(box.width - width, box.height - height);
            if (gap >= 0 && (!best || gap < narrowest)) {
                best = &box;
                narrowest = gap;
            }
        }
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

// The places of the frames on a page of this size, in their order; none when they don't fit.
std::optional<std::vector<Box>> place(const Frames& frames, int width, int height) {
    std::vector<std::size_t> order(frames.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i] = i;
    const auto longest = [&](std::size_t i) { return std::max(frames[i]->pixels.width, frames[i]->pixels.height); };
    std::stable_sort(order.begin(), order.end(), [&](auto left, auto right) { return longest(left) > longest(right); });

    FreeSpace space(width, height);
    std::vector<Box> places(frames.size());
    for (const std::size_t i : order) {
        const auto box = space.take(frames[i]->pixels.width + 2 * BORDER, frames[i]->pixels.height + 2 * BORDER);
        if (!box)
            return {};
        places[i] = *box;
    }
    return places;
}

std::optional<std::vector<Box>> placeOnSmallestPage(const Frames& frames) {
    for (int side = 128; side <= AtlasPage::LARGEST_SIDE; side *= 2)
        for (const int height : {side / 2, side})
            if (auto places = place(frames, side, height))
                return places;
    return {};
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

AtlasPage compose(const std::vector<const std::vector<PagePicture>*>& folders, const std::vector<Box>& places) {
    constexpr int BLOCK = 4; // compressed textures come in blocks of so many pixels
    int width = BLOCK;
    int height = BLOCK;
    for (const Box& box : places) {
        width = std::max(width, (box.right() + BLOCK - 1) / BLOCK * BLOCK);
        height = std::max(height, (box.bottom() + BLOCK - 1) / BLOCK * BLOCK);
    }
    AtlasPage page{Bitmap::transparent(width, height), {}};
    auto box = places.begin();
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
    std::vector<Box> places;
    for (const auto& folder : folders) {
        together.push_back(&folder);
        if (auto found = placeOnSmallestPage(framesOf(together))) {
            places = std::move(*found);
            continue;
        }
        together.pop_back();
        if (!together.empty())
            pages.push_back(compose(together, places));
        together = {&folder};
        auto alone = placeOnSmallestPage(framesOf(together));
        if (!alone)
            throw ContentFault(folder.front().id, 0,
                               concat("the pictures of its folder don't fit on one page of ", LARGEST_SIDE, " x ",
                                      LARGEST_SIDE, " pixels: divide the folder"));
        places = std::move(*alone);
    }
    if (!together.empty())
        pages.push_back(compose(together, places));
    return pages;
}

} // namespace quintfell
