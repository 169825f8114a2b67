#pragma once

#include "graphics/picture.h"

#include <cstdint>

namespace quintfell {

// A picture that plays a list of frames, one in each tick. It either repeats, or plays once and stays on the last
// frame. The first tick still shows the first frame. Without frames the movie shows nothing and is complete.
class Movie : public Picture {
public:
    Movie() : Movie(nullptr, true) {}

    Movie(FrameList frames, bool cyclic);

    // Plays the frames from the beginning. If neither the list nor `cyclic` has changed, the movie just continues.
    void updateFrames(FrameList frames, bool cyclic);

    void tick();

    // True once the last frame has been played. A repeating movie continues and stays complete.
    bool complete() const { return m_complete; }

    // Continues at the current frame, and completes once more at the next end.
    void resetComplete() { m_complete = length() == 0; }

    int getFramesLenght() const { return length() == 0 ? 1 : length(); }

    // Jumps to a random frame, which the seed decides. Does nothing if the movie has ended.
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
