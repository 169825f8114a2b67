#pragma once

#include "display/animation/composite_animation_desc.h"

#include <cstdint>
#include <memory>

namespace quintfell {

// Plays one part of a composite animation without drawing it, to move, turn and fade another object. Without a
// description, or if that lacks the part, the movie is empty and always complete.
class TransformMovie {
public:
    TransformMovie() = default;
    TransformMovie(std::shared_ptr<const CompositeAnimationDesc> desc, int layer, bool cyclic);

    void tick();

    // Restarts from the first frame.
    void resetComplete();

    // Continues at the current frame, and completes once more at the next end.
    void completeAgain() { m_complete = m_totalFrames == 0; }

    // Jumps to a random frame, which the seed decides. Does nothing if the movie is complete.
    void randomize(std::uint32_t seed);

    // Returns null while the part is hidden.
    const Transform* transformOrNull() const;

    // The played part of the movie, including the current frame. So it is 1 on the last frame.
    double phase() const { return m_totalFrames == 0 ? 1 : (m_frame + 1.0) / m_totalFrames; }

    // True once the last frame has been played. A repeating movie continues and stays complete.
    bool complete() const { return m_complete; }

    int getFramesLenght() const { return m_totalFrames; }

private:
    std::shared_ptr<const CompositeAnimationDesc> m_desc;
    int m_layer = 0;
    bool m_cyclic = false;
    int m_totalFrames = 0;
    int m_frame = 0;
    bool m_complete = true;
};

} // namespace quintfell
