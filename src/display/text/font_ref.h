#pragma once

#include <string>
#include <string_view>

namespace quintfell {

// The font that labels use when their description names none.
inline constexpr std::string_view DEFAULT_FONTREF = "font_default";

// The name under which texts ask for the font of a resource. It is asked for once, when a text is made: a font that
// loads later changes no text that is there already.
std::string fontNameByFontRef(std::string_view id);

} // namespace quintfell
