#include "display/text/font_ref.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/text/fonts.h"
#include "resources/file_content.h"
#include "resources/res_pack_manager.h"

#include <memory>
#include <set>

namespace quintfell {

// Registers each font only once.
static void registerFont(const std::shared_ptr<const FontFile>& font) {
    static std::set<std::weak_ptr<const FontFile>, std::owner_less<>> known;
    if (font && known.insert(font).second)
        Fonts::add(font->bytes());
}

std::string fontNameByFontRef(std::string_view id) {
    IResHandler& handler = ResPackManager::getHandler(id);
    handler.request();
    if (!handler.available()) {
        Logger::error(concat("[Label] fontref is not available:", id));
        return "Arial";
    }
    registerFont(handler.res<FontFile>());
    std::string name = handler.asArchive().getString("name");
    if (!name.empty())
        return name;
    Logger::error(concat("[Label] no font is specified for fontref: ", id));
    return "Arial";
}

} // namespace quintfell
