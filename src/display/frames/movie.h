#pragma once

#include "graphics/picture.h"

#include <cstdint>

namespace quintfell {

// A picture that plays a list of frames, one for each tick: in a circle, or once, staying on the last frame. The first
// frame is there from the start and stays for the first tick. Without frames it shows nothing and is complete.
class Movie : public Picture {
public:
    Movie() : Movie(nullptr, true) {}

    Movie(FrameList frames, bool cyclic);

    // Starts over with another list, or when it is to be played in the other way. With the same ones it just goes on.
    void updateFrames(FrameList frames, bool cyclic);

    void tick();

    // It played through its last frame. What plays in a circle stays complete and goes on.
    bool complete() const { return m_complete; }

    // The movie goes on where it is, and completes again at its next end.
    void resetComplete() { m_complete = length() == 0; }

    int getFramesLenght() const { return length() == 0 ? 1 : length(); }

    // Goes on from any frame, unless it has ended. The caller brings the random number.
    void randomize(std::uint32_t seed);

private:
    int length() const { return m_frames ? static_cast<int>(m_frames->size()) : 0; }

    void load(FrameList frames, bool cyclic);
    void show(int index);

    FrameList m_frames;
    bool m_cyclic = true;
    bool m_complete = false;
    int m_position = -1;
    int m_shown = 0;
};

} // namespace quintfell
