#pragma once

#include "core/serialization/archive.h"

#include <string>
#include <vector>

namespace quintfell {

// How a sound alias sounds: one of its samples, chosen anew each time, and the way it is played.
struct SoundDesc {
    std::vector<std::string> samples; // ids of sound resources
    double volume = 1;
    int delayStart = 0;     // frames between the request and the start
    bool fadeMusic = false; // the music is held down while it plays
    bool cycle = false;     // it starts again each time it ends

    static SoundDesc create(const Archive& archive);
};

} // namespace quintfell
