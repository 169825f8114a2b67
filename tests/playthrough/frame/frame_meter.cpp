#include "tests/playthrough/frame/frame_meter.h"

#include "display/root/root.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>
#include <microhttpd.h>

#include <cstdio>
#include <cstdlib>
#include <ctime>

static double uncountedMilliseconds = 0;

static double threadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// The calls of these two functions come here first, and go on to their libraries.
template <class Result, class... Args>
static Result callUncounted(const char* name, Args... args) {
    static const auto function = reinterpret_cast<Result (*)(Args...)>(dlsym(RTLD_NEXT, name));
    const struct Watch {
        double begin = threadMilliseconds();
        ~Watch() { uncountedMilliseconds += threadMilliseconds() - begin; }
    } watch;
    return function(args...);
}

void glTexImage2D(GLenum target, GLint level, GLint internalformat, GLsizei width, GLsizei height, GLint border,
                  GLenum format, GLenum type, const void* pixels) {
    callUncounted<void>("glTexImage2D", target, level, internalformat, width, height, border, format, type, pixels);
}

MHD_Result MHD_run(MHD_Daemon* daemon) {
    return callUncounted<MHD_Result>("MHD_run", daemon);
}

namespace quintfell {

static double millisecondsOf(const std::function<void()>& work) {
    const double begin = threadMilliseconds() - uncountedMilliseconds;
    work();
    return threadMilliseconds() - uncountedMilliseconds - begin;
}

FrameMeter::FrameMeter() {
    if (const char* limit = std::getenv("QUINTFELL_LONG_FRAMES"))
        m_limit = std::atof(limit);
}

void FrameMeter::measure(const std::function<void()>& wholeFrame) {
    m_played = 0;
    const double taken = millisecondsOf(wholeFrame);
    if (m_limit && taken > *m_limit)
        std::printf("%6.1f ms (%4.1f in the device loop) %3zu draws, at %s\n", taken, taken - m_played,
                    m_painter.counts().runs, scene.c_str());
}

void FrameMeter::play(Root& root) {
    m_played = millisecondsOf([&] {
        if (root.frameUnseen() && m_limit)
            m_painter.collect(root, root.getScale());
    });
}

} // namespace quintfell
