#include "tests/playthrough/frame/frame_meter.h"

#include "display/root/root.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>

namespace quintfell {

static double threadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

FrameMeter::FrameMeter() {
    if (const char* limit = std::getenv("QUINTFELL_LONG_FRAMES"))
        m_limit = std::atof(limit);
}

void FrameMeter::frame(Root& root) {
    const double begin = threadMilliseconds();
    if (!root.frameUnseen() || !m_limit)
        return;
    m_painter.collect(root, root.getScale());
    if (const double taken = threadMilliseconds() - begin; taken > *m_limit)
        std::printf("%6.1f ms %3zu draws, at %s\n", taken, m_painter.counts().runs, scene.c_str());
}

} // namespace quintfell
