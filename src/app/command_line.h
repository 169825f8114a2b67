#pragma once

#include "core/math/geometry.h"
#include "core/serialization/value.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace quintfell {

struct CommandLine {
    static constexpr const char* HELP = R"(./play [options]

  --fresh            play as a new player, who is forgotten afterwards
  --grown            the same, with a home that has grown already
  --show REGEX       show the resources whose name matches, as developers want to see
                     them; may be given more than once
  --size 960x640     the size of the window
  --client PLACE     the folder or the web address of the packs
  --option KEY=TEXT  in place of what the options files say; may be given more than once
  --start-address A  as if the game had been opened by this address
  --user-info JSON   what a page that launches the game tells it, such as its links to the stores
  --stats            show how much is drawn, and how fast; log how long the start took and the memory in use

without a screen:
  --frames N         end after N frames
  --screenshot FILE  write the last frame as a PNG file
  --click X,Y@N      press and release at a place of the window in frame N; may be given more than once

It exits with 1 when an error was logged.
)";

    struct Click {
        Point place;
        int frame;
    };

    std::vector<std::string> show;
    Size size{960, 640};
    std::string client;
    ValueMap options;
    std::string startAddress;
    std::string userInfo;
    bool help = false;
    bool stats = false;
    int frames = 0; // 0 means until the player closes the window
    std::string screenshot;
    std::vector<Click> clicks;

    // Returns nothing if an argument is unknown or invalid.
    static std::optional<CommandLine> read(std::span<const char* const> arguments);
};

} // namespace quintfell
