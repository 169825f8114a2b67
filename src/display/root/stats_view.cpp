/*
 * Counts frames and, about once a second, writes their rate and the painter's counts into the
 * text.
 */
#include "display/root/stats_view.h"

#include "core/text/concat.h"
#include "core/timers/clock.h"

namespace quintfell {

static constexpr Rectangle GROUND{0, 0, 260, 20};

StatsView::StatsView() : m_text({.width = GROUND.width, .height = GROUND.height}), m_begin(Clock::now()) {
    toggleTouchable(false);
    m_ground.addRectangle(GROUND, 0, 0.7);
    m_ground.attachTo(*this);
    m_text.move(4, 3);
    m_text.attachTo(*this);
}

void StatsView::tick(const TreePainter& painter) {
    ++m_frames;
    const std::int64_t passed = Clock::now() - m_begin;
    if (passed < 1000)
        return;
    const auto [runs, triangles] = painter.counts();
    // Dividing by the measured time keeps a late update right: 90 frames in 1500 ms give 90 * 1000
    // / 1500 = 60.
    m_text.update(concat(m_frames * 1000 / passed, " frames/s   ", runs, " draws   ", triangles, " triangles"));
    m_begin += passed;
    m_frames = 0;
}

} // namespace quintfell
