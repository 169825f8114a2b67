/*
 * Converts between a strip's logical rectangle and the larger or smaller one that is drawn.
 * withStyle() merges style and description, serialize() takes the settings and margins from the
 * result, and the loaded pieces go to the renderer. Margins are added to sizes on the way in and
 * subtracted on the way out, so owners deal only with logical measures.
 */
#include "display/panel/tiled_rect_holder.h"

#include "core/math/numbers.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

TiledRectHolder::TiledRectHolder(std::function<void()> loaded)
    : m_pieces({"tl", "tc", "tr", "ml", "mc", "mr", "bl", "bc", "br"}, [this, loaded = std::move(loaded)] {
          // The renderer gets the new pieces before the owner hears of them, because the owner
          // reads the real sizes in its callback.
          showPieces();
          loaded();
      }) {}

static ValueMap merged(ValueMap defaults, const ValueMap& settings) {
    for (const auto& [key, value] : settings)
        defaults.set(key, value);
    return defaults;
}

Archive TiledRectHolder::withStyle(const Archive& description) {
    const ValueMap& style = ResPackManager::getHandlerOrEmpty(description.getString("style")).desc().map();
    const ValueMap& own = description.data().map();
    ValueMap all = merged(style, own);
    // The first merge replaces nested maps as a whole, so this one is merged key by key. A style
    // with left 5 and right 5 and an own left of 8 gives left 8 and right 5.
    if (style.contains("adjustment") && own.contains("adjustment"))
        all.set("adjustment", merged(style.find("adjustment")->map(), own.find("adjustment")->map()));
    return description.getArchive(std::move(all));
}

void TiledRectHolder::serialize(const Archive& styled) {
    // Flips and margins must be set before load(), which may call back at once and then uses them.
    m_horizontalFlip = styled.getBool("horizontalFlip");
    m_verticalFlip = styled.getBool("verticalFlip");
    m_render.setStretchCropMode(tileModeFromString(styled.getString("horizontal")),
                                tileModeFromString(styled.getString("vertical")));
    m_render.setAlpha(styled.getNumber("alpha", 1));
    m_render.applyColor(toUInt32(styled.getNumber("color", WHITE)));

    const Archive adjustment = styled.getDesc("adjustment");
    m_left = adjustment.getNumber("left");
    m_right = adjustment.getNumber("right");
    m_top = adjustment.getNumber("top");
    m_bottom = adjustment.getNumber("bottom");
    m_pieces.load(styled);
}

void TiledRectHolder::setSize(double width, double height, std::optional<Rectangle> hole) {
    // The drawn strip begins m_left before the logical one, so with a margin of 4 a hole at x 10
    // lies at 14 in the drawn strip.
    if (hole)
        hole = {hole->x + m_left, hole->y + m_top, hole->width, hole->height};
    m_render.setSize(width + m_left + m_right, height + m_top + m_bottom, hole);
}

void TiledRectHolder::showPieces() {
    std::array<Frame, TiledRectRender::PIECES> frames;
    for (std::size_t i = 0; i < frames.size(); ++i)
        frames[i] = m_pieces[i].frame();
    m_render.setResources(frames, m_horizontalFlip, m_verticalFlip);
}

} // namespace quintfell
