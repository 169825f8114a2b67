#include "display/text/bitmap_label_font.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

static BitmapLabelFont::Finder& finder() {
    static BitmapLabelFont::Finder finder;
    return finder;
}

void BitmapLabelFont::setFinder(Finder finder) {
    quintfell::finder() = std::move(finder);
}

std::shared_ptr<BitmapLabelFont> BitmapLabelFont::find(std::string_view name) {
    return finder() ? finder()(name) : nullptr;
}

BitmapLabelFont::BitmapLabelFont(std::string_view id) : m_description(ResPackManager::getHandler(id)) {
    ResPackManager::getHandler(id).acquire(m_listener, [this] { read(); });
}

void BitmapLabelFont::read() {
    m_letters.clear();
    for (const Archive& entry : m_description.asArchive().getDescs("alphabet")) {
        const std::string character = entry.getString("char");
        const auto onPicture = [this, character] {
            if (m_letters.at(character)->picture.available())
                m_changed.dispatch();
            else
                Logger::error(concat("[BitmapLabelFont][Can't load frame for ", character, " ]"));
        };
        auto& letter = m_letters[character];
        letter.reset(new Letter{entry.getString("res"), FrameLoader(onPicture)});
        letter->picture.load(letter->resource);
    }
}

std::optional<BitmapLabelFont::Glyph> BitmapLabelFont::glyph(std::string_view character) {
    const auto found = m_letters.find(character);
    if (found == m_letters.end())
        return std::nullopt;
    auto& [resource, picture] = *found->second;
    ResPackManager::getHandler(resource).request();
    if (!picture.available())
        return std::nullopt;
    return Glyph{picture.frame(), picture.desc().getInteger("dx"), picture.desc().getInteger("dy")};
}

} // namespace quintfell
