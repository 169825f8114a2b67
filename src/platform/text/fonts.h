#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string_view>

namespace quintfell {

// The fonts that texts can name: those of the device, and those that the program brings along. A name is a family,
// perhaps with a face: "Quicksand Bold". A name that nobody knows gives the device's usual font.
class Fonts {
public:
    // Begins to read the list of the device's fonts on another thread. Without it the first text does, and waits.
    static void prepare();

    // Texts that are laid out from now on can use the font. Answers false, with a log line, when it is none.
    static bool addFile(const std::filesystem::path& file);

    // The same for a font out of a resource.
    static bool add(std::span<const std::uint8_t> font);

    // Whether a font can show every sign of a text by itself.
    static bool covers(std::string_view name, std::string_view text);
};

} // namespace quintfell
