/*
 * Fills one SVG template with colours and markings chosen by a number, and saves the picture as a
 * PNG. Both functions first reduce the number modulo COUNT, so the address from pathOf() and the
 * file from draw() end in the same name. Nothing is cached between calls: draw() makes the picture
 * anew.
 */
#include "sandbox/web_service/avatars.h"

#include "core/text/string_utils.h"
#include "platform/picture/drawing.h"
#include "platform/picture/png_file.h"

#include <array>

namespace quintfell::Avatars {

namespace {

// The placeholders stand for the colours of background, fur and scarf, and for the markings.
constexpr std::string_view FACE = R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
<rect width="100" height="100" fill="{0}"/>
<g stroke="#5b3226" stroke-width="3" stroke-linejoin="round" stroke-linecap="round">
  <path d="M24 104Q26 76 50 76T76 104Z" fill="{1}"/>
  <path d="M29 76Q50 86 71 76L73 84 57 90 50 97 43 90 27 84Z" fill="{2}"/>
  <path d="M20 42Q15 24 20 12Q33 15 41 25Q50 23 59 25Q67 15 80 12Q85 24 80 42Q86 50 85 59Q82 82 50 82T15 59Q14 50 20 42Z"
        fill="{1}"/>
  <g stroke="none">
    <path d="M24 19Q31 22 35 28L24 35Q22 27 24 19M76 19Q69 22 65 28L76 35Q78 27 76 19" fill="#ffb7a4"/>
    {3}
    <ellipse cx="50" cy="67" rx="15" ry="11" fill="#fff1d9"/>
    <g fill="#ee7f7f"><circle cx="26" cy="64" r="5" opacity=".6"/><circle cx="74" cy="64" r="5" opacity=".6"/>
      <path d="M45 60H55Q54 65 50 66Q46 65 45 60"/></g>
    <g fill="#5b3226"><ellipse cx="35" cy="53" rx="4.6" ry="5.8"/><ellipse cx="65" cy="53" rx="4.6" ry="5.8"/></g>
    <g fill="#fff"><circle cx="36.5" cy="51" r="1.8"/><circle cx="66.5" cy="51" r="1.8"/></g>
  </g>
  <path d="M42 69Q47 74 50 67Q53 74 58 69M20 60 8 58M21 67 9 70M80 60 92 58M79 67 91 70" fill="none" stroke-width="2"/>
</g></svg>)svg";

constexpr std::array BACKGROUNDS{"#93d9cb", "#ffd15c", "#d3b8ea", "#c8e08b"};
// Background and fur repeat as a pair only after 12 numbers, the least common multiple of 4 and 6,
// so the COUNT avatars all differ. Other list lengths or another COUNT can break that.
constexpr std::array FURS{"#f6a254", "#cfc2b4", "#ffffff", "#cf9460", "#a39383", "#ffc283"};
constexpr std::array SCARVES{"#ee7f7f", "#43aca4", "#e8a136", "#8e6bb0"};
constexpr std::array MARKINGS{
    R"(<path d="M47 26h6l-3 15zM38 28l5-1 0 11zM62 28l-5-1 0 11z" fill="#5b3226" opacity=".35"/>)",
    R"(<ellipse cx="66" cy="50" rx="12" ry="13" fill="#5b3226" opacity=".25"/>)",
    R"(<path d="M50 32Q54 52 61 62H39Q46 52 50 32" fill="#fff1d9"/>)", "", ""};

} // namespace

std::string pathOf(std::uint64_t number) {
    return concat(PATH, number % COUNT, ".png");
}

std::filesystem::path draw(std::uint64_t number, const std::filesystem::path& folder) {
    // The remainder by COUNT comes first, then the one by the length of the list. 17 becomes 5,
    // which picks background 1, fur 5, scarf 1 and marking 0, counted from 0.
    const auto one = [&](const auto& choices) { return choices[number % COUNT % choices.size()]; };
    const Drawing face(
        StringUtils::substitute(std::string(FACE), one(BACKGROUNDS), one(FURS), one(SCARVES), one(MARKINGS)));
    // The folder may be absent before the first drawing; one that exists already is no error.
    std::filesystem::create_directories(folder);
    std::filesystem::path file = folder / concat(number % COUNT, ".png");
    savePng(face.draw(1.28), file);
    return file;
}

} // namespace quintfell::Avatars
