/*
 * Steps a frame index through one layer of a shared description and looks up the transform there.
 */
#include "display/animation/transform_movie.h"

namespace quintfell {

TransformMovie::TransformMovie(std::shared_ptr<const CompositeAnimationDesc> desc, int layer, bool cyclic) {
    if (!desc || layer < 0 || layer >= static_cast<int>(desc->parts().size()))
        return;
    // Read before desc is moved away.
    m_totalFrames = desc->totalFrames();
    m_desc = std::move(desc);
    m_layer = layer;
    m_cyclic = cyclic;
    resetComplete();
}

void TransformMovie::resetComplete() {
    m_frame = 0;
    m_complete = m_totalFrames == 0;
}

void TransformMovie::tick() {
    if (m_totalFrames == 0 || (m_complete && !m_cyclic))
        return;
    // With 3 frames, two ticks reach frame 2 and the third completes the movie, so the last frame
    // lasts a full tick as well.
    if (m_frame + 1 < m_totalFrames) {
        ++m_frame;
        return;
    }
    m_complete = true;
    if (m_cyclic)
        m_frame = 0;
}

void TransformMovie::randomize(std::uint32_t seed) {
    // An empty movie is always complete, so this also prevents a division by zero.
    if (!m_complete)
        m_frame = static_cast<int>(seed % static_cast<std::uint32_t>(m_totalFrames));
}

const Transform* TransformMovie::transformOrNull() const {
    return m_totalFrames == 0 ? &Transform::EMPTY : m_desc->transformOrNull(m_frame, m_layer);
}

} // namespace quintfell
