#pragma once

#include "core/serialization/archive.h"

#include <string>
#include <vector>

namespace quintfell {

// The description of a sound alias: the samples, of which each playback takes a random one, and how they are played.
struct SoundDesc {
    std::vector<std::string> samples; // ids of sound resources
    double volume = 1;
    int delayStart = 0;     // frames between the request and the start
    bool fadeMusic = false; // lowers the music while the sound plays
    bool cycle = false;     // repeats the sound until it is stopped

    static SoundDesc create(const Archive& archive);
};

} // namespace quintfell
