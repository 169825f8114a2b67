#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string_view>

namespace quintfell {

// The fonts for texts: those of the device and those that the program adds. A font's name is its family, which may be
// followed by a style: "Quicksand Bold". An unknown name gives the device's default font.
class Fonts {
public:
    // Starts to load the list of the device's fonts on another thread. Otherwise the first text would wait for it.
    static void prepare();

    // Adds a font for all texts that are laid out later. If the file isn't a font, logs that and returns false.
    static bool addFile(const std::filesystem::path& file);

    // Like addFile(), for the data of a font.
    static bool add(std::span<const std::uint8_t> font);

    // Returns whether the font contains all visible characters of the text.
    static bool covers(std::string_view name, std::string_view text);
};

} // namespace quintfell
