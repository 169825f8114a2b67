/*
 * Builds a bar from three pieces, with one batch of quads for each. serialize() stores colour and
 * length and requests the frames; onLoaded() turns them into tiles and measures the height. Both
 * end up in build(), as do later changes of length or colour, because positions and colour are
 * stored in the quads.
 */
#include "display/panel/tiled_bar.h"

#include "core/math/numbers.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

TiledBar::TiledBar() : m_frames({"left", "center", "right"}, [this] { onLoaded(); }) {
    for (QuadBatch& batch : m_batches)
        batch.attachTo(m_node);
}

std::unique_ptr<TiledBar> TiledBar::create(const Archive& archive) {
    auto bar = std::make_unique<TiledBar>();
    bar->serialize(archive);
    return bar;
}

void TiledBar::serialize(const Archive& archive) {
    m_color = toUInt32(archive.getNumber("color", WHITE));
    m_length = archive.getNumber("width", m_length);
    // Lays out the current pictures with the new colour and length, since loading may finish
    // later.
    build();
    m_frames.load(archive);
}

static BlendMode blendModeOf(const Archive& piece) {
    const std::uint32_t code = toUInt32(piece.getNumber("blend"));
    // A code above ERASE is not cast to the enum but falls back to AUTO.
    return code <= static_cast<std::uint32_t>(BlendMode::ERASE) ? static_cast<BlendMode>(code) : BlendMode::AUTO;
}

void TiledBar::onLoaded() {
    m_height = 0;
    for (std::size_t i = 0; i < PIECES; ++i) {
        m_tiles[i] = TileQuad(m_frames[i].frame());
        m_batches[i].setBlendMode(blendModeOf(m_frames[i].desc()));
        m_height = std::max(m_height, m_tiles[i].height());
    }
    build();
    notifyResUpdated();
}

void TiledBar::setSize(double length) {
    if (length == m_length)
        return;
    m_length = length;
    build();
}

void TiledBar::applyColor(Color color) {
    if (color == m_color)
        return;
    m_color = color;
    build();
}

void TiledBar::build() {
    const double left = m_tiles[0].width();
    const double center = m_tiles[1].width();
    const double right = m_tiles[2].width();
    const double free = m_length - left - right;

    std::vector<TileSpan> centers;
    double x = left;
    // Rounds to the nearest whole number of centres. A length of 100 with caps of 10 and centres
    // of 30 leaves 80 free, which gives 3 centres and a bar of 110. If the caps leave no room, the
    // count is 0 or less and the right cap follows the left one directly. Without a centre
    // picture, the right cap goes to the end of the requested length, but never over the left cap.
    if (center > 0)
        for (int count = toInt32(std::floor(free / center + 0.5)); count > 0; --count, x += center)
            centers.push_back({x, x + center, TileSpan::Part::NEAR});
    else
        x = std::max(left, m_length - right);

    draw(0, std::array{TileSpan{0, left, TileSpan::Part::NEAR}});
    draw(1, centers);
    draw(2, std::array{TileSpan{x, x + right, TileSpan::Part::NEAR}});
}

void TiledBar::draw(std::size_t piece, std::span<const TileSpan> across) {
    // The span has the piece's own height, so pieces of different heights line up at the top.
    const TileSpan down{0, m_tiles[piece].height(), TileSpan::Part::NEAR};
    m_batches[piece].reset();
    m_tiles[piece].draw(m_batches[piece], across, {&down, 1}, m_color);
}

} // namespace quintfell
