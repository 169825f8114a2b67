#pragma once

#include <string>
#include <string_view>

namespace quintfell {

// The font of labels whose description doesn't name one.
inline constexpr std::string_view DEFAULT_FONTREF = "font_default";

// Returns the name by which texts use the font of a resource. Labels call this only once, so a font that loads later
// doesn't change existing texts.
std::string fontNameByFontRef(std::string_view id);

} // namespace quintfell
