/*
 * Fixes the layout and the colours of the console as constants, and lets lookOf() build the look
 * of a text box from one of the rectangles.
 */
#pragma once

#include "core/math/geometry.h"
#include "display/text/text_box.h"

// The look of the console. It uses nothing from the packs, because the console must work without them.
namespace quintfell::ConsoleSkin {

inline constexpr Rectangle BACKGROUND{0, 0, 600, 404};
inline constexpr Rectangle LOG_VIEW{0, 0, 600, 381};
// Ends at x = 597 and y = 401, which leaves 3 units of the background free on the right and at the
// bottom.
inline constexpr Rectangle INPUT_LINE{2, 384, 595, 17};
// Has to suit the height of LOG_VIEW: 381 / 29 leaves about 13 units for a line of font size 11.
// ConsoleLogView also derives its page step from this number.
inline constexpr int LOG_LINES_NUM = 29;

inline constexpr double BACKGROUND_ALPHA = 0.5;
inline constexpr Color INPUT_BORDER_COLOR = 0xC0C0C0;
inline constexpr Color MESSAGE_LEVEL_TRACE_COLOR = 0xFBAF00;
inline constexpr Color MESSAGE_LEVEL_DEBUG_COLOR = 0xE16CFA;
inline constexpr Color MESSAGE_LEVEL_INFO_COLOR = 0x00FBE1;
inline constexpr Color MESSAGE_LEVEL_WARNING_COLOR = 0xFBFB00;
inline constexpr Color MESSAGE_LEVEL_ERROR_COLOR = 0xFB0000;
inline constexpr Color MESSAGE_LEVEL_CUSOM1_COLOR = 0xFFFFFF;
inline constexpr Color MESSAGE_LEVEL_CUSOM2_COLOR = 0x00FB64;
inline constexpr Color MESSAGE_LEVEL_CUSOM3_COLOR = 0xBEBEBE;

inline TextBox::Look lookOf(const Rectangle& box, std::optional<Color> border = {}) {
    return {.style = {.font = "Verdana", .size = 11}, .width = box.width, .height = box.height, .border = border};
}

} // namespace quintfell::ConsoleSkin
