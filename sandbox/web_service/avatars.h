#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

// The faces of players and bots: one drawing in several colours. Any number names one of them.
namespace quintfell::Avatars {

inline constexpr std::string_view PATH = "/avatars/";
inline constexpr std::uint64_t COUNT = 12;

// Returns the path of an avatar, below the address of the web service.
std::string pathOf(std::uint64_t number);

// Draws the avatar into a file in the folder and returns the file. An existing file is drawn again, because a full disk
// may have cut it short.
std::filesystem::path draw(std::uint64_t number, const std::filesystem::path& folder);

} // namespace quintfell::Avatars
