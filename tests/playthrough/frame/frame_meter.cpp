/*
 * Measures how much processor time the frames of a story take and prints the long ones. Functions
 * with the names of slow library calls stand in for them here and wrap the real ones in Uncounted,
 * which takes their time out of the count. FrameMeter reads that adjusted count at the beginning
 * and end of a frame, and play() notes the game's own share in between. The count is one static
 * number, shared by the wrappers, leaveOut() and the meter.
 */
#include "tests/playthrough/frame/frame_meter.h"

#include "core/timers/fps.h"
#include "display/root/root.h"
#include "platform/loop/device_loop.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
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

static double countedMilliseconds() {
    return threadMilliseconds() - uncountedMilliseconds;
}

namespace {

// The time during which an object of this type exists isn't counted. These objects may be nested.
struct Uncounted {
    double begin = countedMilliseconds();
    ~Uncounted() { uncountedMilliseconds = threadMilliseconds() - begin; }
};

} // namespace

// Calls the library's function of this name without counting its time. The functions below have the same names as those
// of the libraries and are called in their place.
template <class Result, class... Args>
static Result callUncounted(const char* name, Args... args) {
    const Uncounted uncounted;
    // RTLD_NEXT skips the definition in this program. A plain call by name would come back to the
    // wrapper and never end.
    return reinterpret_cast<Result (*)(Args...)>(dlsym(RTLD_NEXT, name))(args...);
}

void glTexImage2D(GLenum target, GLint level, GLint internalformat, GLsizei width, GLsizei height, GLint border,
                  GLenum format, GLenum type, const void* pixels) {
    callUncounted<void>("glTexImage2D", target, level, internalformat, width, height, border, format, type, pixels);
}

void glDeleteTextures(GLsizei n, const GLuint* textures) {
    callUncounted<void>("glDeleteTextures", n, textures);
}

void glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices) {
    callUncounted<void>("glDrawElements", mode, count, type, indices);
}

void glCompileShader(GLuint shader) {
    callUncounted<void>("glCompileShader", shader);
}

void glLinkProgram(GLuint program) {
    callUncounted<void>("glLinkProgram", program);
}

SDL_GLContext SDL_GL_CreateContext(SDL_Window* window) {
    return callUncounted<SDL_GLContext>("SDL_GL_CreateContext", window);
}

void SDL_GL_DeleteContext(SDL_GLContext context) {
    callUncounted<void>("SDL_GL_DeleteContext", context);
}

MHD_Result MHD_run(MHD_Daemon* daemon) {
    return callUncounted<MHD_Result>("MHD_run", daemon);
}

namespace quintfell {

FrameMeter::FrameMeter() {
    // Without the variable there is no limit and nothing is measured. A limit of 0 is still a
    // limit, and so is a text that isn't a number, which atof() reads as 0.
    if (const char* limit = std::getenv("QUINTFELL_LONG_FRAMES"))
        m_limit = std::atof(limit);
}

void FrameMeter::measure(const std::function<void()>& wholeFrame) {
    if (!m_limit)
        return wholeFrame();
    beginFrame();
    wholeFrame();
    endFrame();
    m_frameOver.end();
}

void FrameMeter::leaveOut(const std::function<void()>& work) {
    const Uncounted uncounted;
    work();
}

void FrameMeter::play(Root& root) {
    const double begin = countedMilliseconds();
    // The tick comes first in the condition, so that the game is played without a limit too.
    // Collecting the triangles is then left out.
    if (root.tick() && m_limit)
        m_painter.collect(root, root.getScale());
    m_played = countedMilliseconds() - begin;
}

void FrameMeter::beginFrame() {
    m_begin = countedMilliseconds();
    m_played = 0;
    // Begins the next frame from within the current one, and sets the timer again, for as long as
    // the measured call lasts. measure() ends the timer afterwards.
    m_frameOver = DeviceLoop::instance().callAfterRealTime(std::chrono::milliseconds(1000 / FPS), [this] {
        endFrame();
        beginFrame();
    });
}

void FrameMeter::endFrame() const {
    const double taken = countedMilliseconds() - m_begin;
    // A limit surely exists here, because measure() returns early without one. If 42 ms were taken
    // and play() had 30 of them, 12 are shown for the device loop.
    if (taken > *m_limit)
        std::printf("%6.1f ms (%4.1f in the device loop) %3zu draws, at %s\n", taken, taken - m_played,
                    m_painter.counts().runs, scene.c_str());
}

} // namespace quintfell
