/*
 * Steps through a shared list of frames, with the place in the list in m_position and the frame on
 * display in m_shown, so that show() updates the picture just when the two differ.
 */
#include "display/frames/movie.h"

namespace quintfell {

Movie::Movie(FrameList frames, bool cyclic) : Picture(Frame{}) {
    load(std::move(frames), cyclic);
}

void Movie::updateFrames(FrameList frames, bool cyclic) {
    if (frames != m_frames || cyclic != m_cyclic)
        load(std::move(frames), cyclic);
}

void Movie::load(FrameList frames, bool cyclic) {
    m_frames = std::move(frames);
    m_cyclic = cyclic;
    m_position = -1;
    m_shown = 0;
    resetComplete();
    update(length() == 0 ? Frame{} : m_frames->front());
}

void Movie::tick() {
    if (length() == 0)
        return;
    if (m_position + 1 < length()) {
        ++m_position;
    } else {
        // Reached one tick after the last frame was shown: with 3 frames, ticks 1 to 3 show 0, 1
        // and 2, and the fourth completes the movie and shows 0 or stays on 2.
        m_complete = true;
        if (m_cyclic)
            m_position = 0;
    }
    show(m_position);
}

void Movie::randomize(std::uint32_t seed) {
    const bool ended = m_complete && !m_cyclic;
    if (ended || length() == 0)
        return;
    m_position = static_cast<int>(seed % static_cast<std::uint32_t>(length()));
    show(m_position);
}

void Movie::show(int index) {
    if (index == m_shown)
        return;
    m_shown = index;
    update((*m_frames)[static_cast<std::size_t>(index)]);
}

} // namespace quintfell
