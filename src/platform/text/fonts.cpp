#include "platform/text/fonts.h"

#include "core/logger/logger.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "platform/text/pango_context.h"
#include "platform/text/recent_texts.h"
#include "platform/text/text_layout.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangofc-fontmap.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <string>

namespace quintfell {

// The library starts to load the list when its first font map is made.
void Fonts::prepare() {
    pangoContext();
}

bool Fonts::addFile(const std::filesystem::path& file) {
    if (!FcConfigAppFontAddFile(nullptr, reinterpret_cast<const FcChar8*>(file.c_str()))) {
        Logger::error(concat("[Fonts][addFile] This is no font: ", file.string()));
        return false;
    }
    pango_fc_font_map_config_changed(PANGO_FC_FONT_MAP(pango_context_get_font_map(pangoContext())));
    RecentTexts::forget();
    return true;
}

static std::filesystem::path cacheFolder() {
    if (const char* cache = std::getenv("XDG_CACHE_HOME"); cache && *cache)
        return std::filesystem::path(cache) / "quintfell" / "fonts";
    if (const char* home = std::getenv("HOME"); home && *home)
        return std::filesystem::path(home) / ".cache" / "quintfell" / "fonts";
    return std::filesystem::temp_directory_path() / "quintfell-fonts";
}

// Fontconfig can only read files, so the font is written to the user's cache folder, anew at each start. It is written
// under a temporary name first, because another running game may be reading or writing the same font.
bool Fonts::add(std::span<const std::uint8_t> font) {
    const std::string_view bytes = textOf(font);
    const std::filesystem::path file = cacheFolder() / concat(std::hash<std::string_view>()(bytes), ".font");
    std::filesystem::path fresh = file;
    fresh += concat(".new", getpid());
    std::error_code failure;
    std::filesystem::create_directories(file.parent_path(), failure);
    if (std::ofstream(fresh, std::ios::binary).write(bytes.data(), static_cast<std::streamsize>(bytes.size()))) {
        std::filesystem::rename(fresh, file, failure);
    } else { // on a full disk, the file of an earlier start is still there
        Logger::error(concat("[Fonts][add] Can't write ", fresh.string()));
        std::filesystem::remove(fresh, failure);
    }
    return addFile(file);
}

bool Fonts::covers(std::string_view name, std::string_view text) {
    const FontDescription description = describeFont(std::string(name).c_str());
    const std::unique_ptr<PangoFont, GObjectUnref> font(pango_context_load_font(pangoContext(), description.get()));
    const std::string valid = validUtf8(text);
    for (const char* sign = valid.c_str(); *sign; sign = g_utf8_next_char(sign))
        if (const gunichar code = g_utf8_get_char(sign);
            g_unichar_isgraph(code) && !pango_font_has_char(font.get(), code))
            return false;
    return true;
}

} // namespace quintfell
