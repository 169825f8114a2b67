#include "graphics/shared_pages.h"

#include "platform/gpu/gpu_texture.h"

#include <algorithm>
#include <cstring>
#include <optional>
#include <vector>

namespace quintfell {

namespace {

// Pages are low, because a new page is filled in the middle of a frame and that must be quick.
constexpr int PAGE_WIDTH = 1024;
constexpr int PAGE_HEIGHT = 256;

// A scaled picture, or one that lies between pixels, also shows its neighbourhood on the page. So a rim is kept empty.
constexpr int RIM = 1;

void copyInto(Bitmap& target, const Bitmap& part, int x, int y) {
    for (int row = 0; row < part.height; ++row)
        std::memcpy(target.at(x, y + row), part.at(0, row), static_cast<std::size_t>(part.width) * 4);
}

Bitmap withRim(const Bitmap& bitmap) {
    Bitmap rimmed = Bitmap::transparent(bitmap.width + 2 * RIM, bitmap.height + 2 * RIM);
    copyInto(rimmed, bitmap, RIM, RIM);
    return rimmed;
}

struct Place {
    int x;
    int y;
    int width;
    int height;
};

// Divides a page into shelves, and each shelf into places from left to right. Texts have only a few different heights,
// so most of the page is used.
class Shelves {
public:
    Shelves(int width, int height) : m_width(width), m_height(height) {}

    std::optional<Place> take(int width, int height) {
        if (width > m_width)
            return std::nullopt;
        Shelf* best = nullptr;
        for (Shelf& shelf : m_shelves)
            if (shelf.height >= height && (!best || shelf.height < best->height) && shelf.gapFor(width))
                best = &shelf;
        if (!best || best->height > 2 * height)
            if (Shelf* fresh = addShelf(height))
                best = fresh;
        if (!best)
            return std::nullopt;
        Gap* gap = best->gapFor(width);
        const Place place{gap->begin, best->y, width, height};
        gap->begin += width;
        return place;
    }

    void giveBack(const Place& place) {
        for (Shelf& shelf : m_shelves)
            if (shelf.y == place.y)
                shelf.giveBack(place.x, place.x + place.width);
    }

    void clear() { m_shelves.clear(); }

private:
    struct Gap {
        int begin;
        int end;
    };

    struct Shelf {
        int y;
        int height;
        std::vector<Gap> gaps; // from left to right; a gap may have no width

        Gap* gapFor(int width) {
            const auto gap = std::ranges::find_if(gaps, [&](const Gap& g) { return g.end - g.begin >= width; });
            return gap == gaps.end() ? nullptr : &*gap;
        }

        void giveBack(int begin, int end) {
            std::erase_if(gaps, [&](const Gap& gap) {
                const bool touches = gap.end == begin || gap.begin == end;
                if (touches) {
                    begin = std::min(begin, gap.begin);
                    end = std::max(end, gap.end);
                }
                return touches || gap.begin == gap.end;
            });
            const auto after = std::ranges::find_if(gaps, [&](const Gap& gap) { return gap.begin > begin; });
            gaps.insert(after, {begin, end});
        }
    };

    Shelf* addShelf(int height) {
        const int y = m_shelves.empty() ? 0 : m_shelves.back().y + m_shelves.back().height;
        if (y + height > m_height)
            return nullptr;
        m_shelves.push_back({y, height, {{0, m_width}}});
        return &m_shelves.back();
    }

    int m_width;
    int m_height;
    std::vector<Shelf> m_shelves;
};

// One shared page. It keeps a copy of its pixels, to restore them after the GPU context was lost.
class Page {
public:
    Page(int width, int height)
        : m_pixels(Bitmap::transparent(width, height)),
          m_texture(Texture::fromBitmap(m_pixels)),
          m_shelves(width, height),
          m_restored(m_texture->onRestore([this] { m_texture->upload(m_pixels); })) {}

    std::optional<Place> add(const Bitmap& bitmap) {
        reuseWhatNobodyShows();
        const std::optional<Place> place = m_shelves.take(bitmap.width, bitmap.height);
        if (!place)
            return std::nullopt;
        copyInto(m_pixels, bitmap, place->x, place->y);
        m_texture->uploadPart(bitmap, place->x, place->y);
        ++m_used;
        return place;
    }

    void giveBack(const Place& place) {
        --m_used;
        m_left.push_back(place);
    }

    const std::shared_ptr<Texture>& texture() const { return m_texture; }

    bool unused() const { return m_used == 0 && m_texture->links() == 0; }

private:
    // Each picture on the page holds one link. If there are more links, something still shows a picture that was
    // released, so the free places can't be used yet.
    void reuseWhatNobodyShows() {
        if (m_texture->links() > m_used)
            return;
        for (const Place& place : m_left)
            m_shelves.giveBack(place);
        m_left.clear();
        if (m_used == 0)
            m_shelves.clear();
    }

    Bitmap m_pixels;
    std::shared_ptr<Texture> m_texture;
    Shelves m_shelves;
    std::vector<Place> m_left;
    int m_used = 0;
    Subscription m_restored;
};

using Pages = std::vector<std::unique_ptr<Page>>;

Pages& pages() {
    static Pages& pages = *new Pages; // never destroyed, because some pictures live until the process ends
    return pages;
}

struct Kept {
    Frame frame;
    TextureLink link;
    Place place;
    Page* page;

    ~Kept() {
        link = {};
        page->giveBack(place);
        if (pages().size() > 1)
            std::erase_if(pages(), [](const auto& other) { return other->unused(); });
    }
};

} // namespace

std::shared_ptr<const Frame> SharedPages::add(const Bitmap& bitmap) {
    const auto keep = [&](Page& page, const Place& place) {
        const Frame whole = Frame::whole(page.texture());
        const Rectangle part{1.0 * place.x + RIM, 1.0 * place.y + RIM, 1.0 * bitmap.width, 1.0 * bitmap.height};
        const auto kept = std::shared_ptr<Kept>(new Kept{whole.cut(part, {0, 0, part.width, part.height}, {}, 1),
                                                         TextureLink(page.texture()), place, &page});
        return std::shared_ptr<const Frame>(kept, &kept->frame);
    };
    const Bitmap rimmed = withRim(bitmap);
    for (const auto& page : pages())
        if (const auto place = page->add(rimmed))
            return keep(*page, *place);
    try {
        Page& fresh = *pages().emplace_back(
            std::make_unique<Page>(std::max(PAGE_WIDTH, rimmed.width), std::max(PAGE_HEIGHT, rimmed.height)));
        return keep(fresh, *fresh.add(rimmed));
    } catch (const GpuError&) {
        return nullptr; // the reason has been logged
    }
}

} // namespace quintfell
