#pragma once

#include "display/animation/composite_animation_desc.h"

#include <cstdint>
#include <memory>

namespace quintfell {

// Plays one part of a composite animation without drawing it: a way to move, turn and fade something else. Without a
// description, or with a part that it lacks, there is nothing to play: the movie is complete and leads nowhere.
class TransformMovie {
public:
    TransformMovie() = default;
    TransformMovie(std::shared_ptr<const CompositeAnimationDesc> desc, int layer, bool cyclic);

    void tick();

    // Starts again, and completes again.
    void resetComplete();

    // Goes on where it is, and completes again at its next end.
    void completeAgain() { m_complete = m_totalFrames == 0; }

    // Goes on from any frame, unless the movie was complete. The caller brings the random number.
    void randomize(std::uint32_t seed);

    // Null while the part is hidden.
    const Transform* transformOrNull() const;

    // How much was played, counting the frame that is shown: 1 on the last one.
    double phase() const { return m_totalFrames == 0 ? 1 : (m_frame + 1.0) / m_totalFrames; }

    // True once the last frame is over. What plays in a circle stays complete and goes on.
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
