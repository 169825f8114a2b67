/*
 * Draws batches of triangles with OpenGL ES 3.0 through an SDL window, or off the screen if no
 * window is wanted or no screen is found. showOnScreen() has an effect only before the first call
 * of instance(), which starts the video system and makes window and context. Then draw() fills a
 * texture or the screen's framebuffer, and present() ends the frame. When a context is lost and
 * restored, the GL objects are made anew and listeners are told of both events.
 */
#include "platform/gpu/gpu_device.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/gpu/sampled_screen.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <array>
#include <cstddef>
#include <utility>

namespace quintfell {

namespace {

// The locations must agree with the calls of attribute() in Objects. The uniform holds a scale in
// xy and a shift in zw, which draw() sets for each target. GLSL ES accepts #version only on the
// first line, so nothing may come before it, not even a line break.
constexpr const char* VERTEX_SHADER = R"(#version 300 es
uniform vec4 pixelsToView;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;
out vec2 pagePlace;
out lowp vec4 tint;
void main() {
    gl_Position = vec4(position * pixelsToView.xy + pixelsToView.zw, 0.0, 1.0);
    pagePlace = place;
    tint = color;
}
)";

// pagePlace is highp because mediump guarantees too few bits to address single pixels of a large
// texture.
constexpr const char* FRAGMENT_SHADER = R"(#version 300 es
precision mediump float;
uniform sampler2D page;
in highp vec2 pagePlace;
in lowp vec4 tint;
out vec4 result;
void main() {
    result = texture(page, pagePlace) * tint;
}
)";

// Indexed by the value of GpuFactor, so the order must follow that enum.
constexpr std::array<GLenum, 6> FACTORS = {
    GL_ZERO, GL_ONE, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE_MINUS_SRC_COLOR, GL_DST_COLOR};

GLenum factor(GpuFactor factor) {
    return FACTORS[static_cast<std::size_t>(factor)];
}

// A compile error isn't queried here. It makes linking fail, and linkProgram() logs that.
GLuint compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

GLuint linkProgram() {
    const GLuint program = glCreateProgram();
    for (const GLuint shader :
         {compile(GL_VERTEX_SHADER, VERTEX_SHADER), compile(GL_FRAGMENT_SHADER, FRAGMENT_SHADER)}) {
        glAttachShader(program, shader);
        // An attached shader is only marked for deletion, so the program can still be linked with
        // it.
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        std::array<char, 512> log{};
        glGetProgramInfoLog(program, log.size(), nullptr, log.data());
        Logger::error(concat("[GpuDevice][linkProgram] ", log.data()));
    }
    return program;
}

// A bound sampler overrides the texture's own filter and wrapping, so one texture can be drawn
// smooth or sharp without being changed. Neither filter uses mipmaps.
GLuint makeSampler(GLint filter) {
    GLuint sampler = 0;
    glGenSamplers(1, &sampler);
    glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, filter);
    glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, filter);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return sampler;
}

// While a buffer is bound, GL reads such a pointer argument as a number of bytes from the buffer's
// start.
const void* offset(std::size_t bytes) {
    return reinterpret_cast<const void*>(bytes); // NOLINT(performance-no-int-to-ptr): GL requires this
}

std::optional<Size> onScreen; // the size of the window, if it is to be on the screen

} // namespace

// The GL objects for drawing. They disappear with the context, so they aren't deleted.
struct GpuDevice::Objects {
    // Members are initialized in the order of their declaration, so the program must stay above
    // the uniform that is looked up in it.
    GLuint program = linkProgram();
    GLint pixelsToView = glGetUniformLocation(program, "pixelsToView");
    GLuint smoothSampler = makeSampler(GL_LINEAR);
    GLuint sharpSampler = makeSampler(GL_NEAREST);
    bool isSmooth = true;
    GLuint vertices = 0;
    GLuint indices = 0;
    SampledScreen screen;

    // Sets what all draws share. The buffers stay bound, and sendBuffer() and glDrawElements()
    // rely on that, so code that binds others must restore these.
    Objects() {
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        const auto attribute = [](GLuint location, GLint count, GLenum type, std::size_t start) {
            glEnableVertexAttribArray(location);
            // The comparison decides about normalizing: colour bytes from 0 to 255 reach the
            // shader as 0 to 1, while floats pass unchanged.
            glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, sizeof(GpuVertex), offset(start));
        };
        attribute(0, 2, GL_FLOAT, offsetof(GpuVertex, x));
        attribute(1, 2, GL_FLOAT, offsetof(GpuVertex, u));
        attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(GpuVertex, color));
        glUseProgram(program);
        glBindSampler(0, smoothSampler);
        glEnable(GL_BLEND);
    }

    void smooth(bool on) {
        // Binds only on a change. This works because isSmooth begins as true and the constructor
        // binds the smooth sampler.
        if (std::exchange(isSmooth, on) != on)
            glBindSampler(0, on ? smoothSampler : sharpSampler);
    }
};

void GpuDevice::showOnScreen(Size window) {
    onScreen = window;
}

static std::string_view videoDriver() {
    // SDL returns null while no video driver is initialized.
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver ? driver : "";
}

bool GpuDevice::hasScreen() {
    return !videoDriver().empty() && videoDriver() != "offscreen";
}

// Never destroyed, because textures may outlive any possible owner, and some drivers fail when they are unloaded.
GpuDevice& GpuDevice::instance() {
    static GpuDevice& device = *new GpuDevice;
    return device;
}

static void startVideo() {
    SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
    // The normal driver is tried only if a window is wanted. If it isn't, or if the driver fails,
    // the off-screen driver is used.
    if (!onScreen || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE); // also wins over SDL_VIDEODRIVER
        SDL_InitSubSystem(SDL_INIT_VIDEO);
    }
    // The library also falls back to the off-screen driver by itself, but doesn't report that.
    if (onScreen && !GpuDevice::hasScreen())
        Logger::warning("[GpuDevice][startVideo] Drawing without a screen: none was found. Ctrl+C ends the game.");
}

GpuDevice::GpuDevice() {
    startVideo();
    // SDL uses these attributes when it creates the window and the context, so they must be set
    // before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const Size size = onScreen.value_or(Size{960, 640});
    m_window =
        SDL_CreateWindow("Quintfell", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.width),
                         static_cast<int>(size.height),
                         SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    makeContext();
}

void GpuDevice::makeContext() {
    m_context = m_window ? SDL_GL_CreateContext(m_window) : nullptr;
    if (!m_context) {
        Logger::error(concat("[GpuDevice][makeContext] Nothing can be drawn without OpenGL ES 3.0: ", SDL_GetError()));
        return;
    }
    // By default, present() waits on a Wayland desktop until the window can be seen, and nobody serves the network.
    if (videoDriver() == "wayland")
        SDL_GL_SetSwapInterval(0);
    ++m_contextNumber;
    // SDL_GL_CreateContext() has also made the context current, which the GL calls in the
    // constructor of Objects need.
    m_objects = std::make_unique<Objects>();
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    m_readsAstc = std::string_view(extensions).find("GL_KHR_texture_compression_astc_ldr") != std::string_view::npos;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &m_longestSide);
    m_driverInfo = concat(reinterpret_cast<const char*>(glGetString(GL_RENDERER)), ", ",
                          reinterpret_cast<const char*>(glGetString(GL_VERSION)));
    Logger::info(concat("[GpuDevice][makeContext] ", m_driverInfo));
}

void GpuDevice::loseContext() {
    if (!available())
        return;
    m_objects.reset();
    // The listeners are called while the context still exists, so they can still make GL calls.
    m_lost.call();
    SDL_GL_DeleteContext(m_context);
    m_context = nullptr;
}

void GpuDevice::restoreContext() {
    if (m_context)
        return;
    makeContext();
    // If no context could be made, the listeners aren't called, and a later call can try again.
    if (available())
        m_restored.call();
}

// The scissor test limits glClear() too, so it is switched off to clear the whole target and not
// only the last run's clip. The lowest byte is red: 0xFF0000FF gives 1, 0, 0, 1, an opaque red.
static void wipe(GpuColor color) {
    const auto part = [&](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
    glDisable(GL_SCISSOR_TEST);
    glClearColor(part(0), part(8), part(16), part(24));
    glClear(GL_COLOR_BUFFER_BIT);
}

// Replaces the buffer's whole content. An empty vector is allowed, because sizeof doesn't evaluate
// data[0].
static void sendBuffer(GLenum buffer, const auto& data) {
    glBufferData(buffer, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
}

void GpuDevice::draw(const GpuBatch& batch, const GpuTexture* target, std::optional<GpuColor> clearColor) {
    if (!available())
        return;
    int width = target ? target->width() : 0;
    int height = target ? target->height() : 0;
    // The size in pixels, which on a high-density display can be larger than the window's size.
    if (!target)
        SDL_GL_GetDrawableSize(m_window, &width, &height);
    glBindFramebuffer(GL_FRAMEBUFFER,
                      target ? target->framebuffer() : m_objects->screen.framebuffer(width, height, m_samples));
    glViewport(0, 0, width, height);
    if (clearColor)
        wipe(*clearColor);

    // The first row of a texture is its top row, also when it is drawn into. The first row of the window is the lowest.
    const float up = target ? 1.0F : -1.0F;
    // In a window 640 pixels high, y = 0 becomes 1, the upper edge, and y = 640 becomes -1. In a
    // texture of that height, y = 0 becomes -1, its first row.
    glUniform4f(m_objects->pixelsToView, 2.0F / static_cast<float>(width), up * 2.0F / static_cast<float>(height), -1,
                -up);
    sendBuffer(GL_ARRAY_BUFFER, batch.vertices);
    sendBuffer(GL_ELEMENT_ARRAY_BUFFER, batch.indices);
    glEnable(GL_SCISSOR_TEST);
    std::size_t begin = 0;
    for (const auto& [state, end] : batch.runs) {
        // A run stores only its end, so it begins where the previous one ended. With the ends 6
        // and 18, the second run has 12 indices and begins at byte 24. This step comes before the
        // test below, so that a skipped run moves the beginning on too.
        const std::size_t first = std::exchange(begin, end);
        if (!state.texture || !state.texture->bind())
            continue;
        const GpuClip& clip = state.clip;
        // GL counts the window's rows from below: in a height of 640, a clip with y = 10 and
        // height 100 begins at 530. The default clip gets a negative y, which GL allows, and still
        // ends at the upper edge.
        glScissor(clip.x, target ? clip.y : height - clip.y - clip.height, clip.width, clip.height);
        m_objects->smooth(state.smooth);
        glBlendFunc(factor(state.blend.forNew), factor(state.blend.forOld));
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(end - first), GL_UNSIGNED_INT,
                       offset(first * sizeof(batch.indices[0])));
    }
}

// Without a screen nothing limits the number of unfinished frames. So this waits for the driver, which would otherwise
// keep the memory of dozens of frames.
void GpuDevice::present() {
    if (!available())
        return;
    // draw() fills the framebuffer that `screen` supplies, not the window's own, so show() must
    // come before the swap.
    m_objects->screen.show();
    SDL_GL_SwapWindow(m_window);
    if (!hasScreen())
        glFinish();
}

} // namespace quintfell
