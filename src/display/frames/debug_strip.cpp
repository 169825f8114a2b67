/*
 * Rebuilds the row at each load and reload of the resource and selects frame 0 again, while a step
 * before the first load does nothing because the row is still empty.
 */
#include "display/frames/debug_strip.h"

namespace quintfell {

static constexpr double BELOW_THE_ROW = 200;

static TextField::Look indexLook() {
    TextField::Look look;
    look.style.font = "Arial";
    look.style.size = 16;
    look.style.align = TextAlign::CENTER;
    look.width = 200;
    look.autoSize = true;
    look.border = true;
    return look;
}

DebugStrip::DebugStrip(std::string_view resId) : m_index(indexLook()), m_frames([this] { onLoaded(); }) {
    m_single.move(0, BELOW_THE_ROW);
    m_index.move(0, BELOW_THE_ROW);
    m_frames.load(resId);
}

void DebugStrip::onLoaded() {
    clear();
    m_row.clear();
    if (!m_frames.available())
        return;
    double x = 0;
    for (const Frame& frame : *m_frames.frames()) {
        m_row.push_back(std::make_unique<Picture>(frame));
        m_row.back()->move(x, 0);
        m_row.back()->attachTo(*this);
        x += frame.originalBound.width;
    }
    m_single.attachTo(*this);
    m_index.attachTo(*this);
    m_counter = 0;
    promote(0);
}

void DebugStrip::promote(int delta) {
    const int count = static_cast<int>(m_row.size());
    if (count == 0)
        return;
    // A remainder may be negative in C++, so the count is added before the second one: with 5
    // frames, a step of -1 from 0 gives -1, then 4.
    m_counter = ((m_counter + delta) % count + count) % count;
    m_single.update((*m_frames.frames())[static_cast<std::size_t>(m_counter)]);
    m_index.update(std::to_string(m_counter));
}

} // namespace quintfell
