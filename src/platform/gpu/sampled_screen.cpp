/*
 * Keeps a multisampled buffer to draw into and combines its samples into the window's pixels.
 * framebuffer() comes before the drawing, since it rebuilds the buffer whenever the size or the
 * number of samples changes, and show() comes after it.
 */
#include "platform/gpu/sampled_screen.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace quintfell {

unsigned SampledScreen::framebuffer(int width, int height, int samples) {
    if (width == m_width && height == m_height && samples == m_samples)
        return m_framebuffer;
    m_width = width;
    m_height = height;
    m_samples = samples;
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteRenderbuffers(1, &m_pixels);
    // With 0 or 1 samples the name stays 0, so drawing goes straight to the window and show() has
    // nothing to copy.
    m_framebuffer = m_pixels = 0;
    if (samples > 1)
        make();
    return m_framebuffer;
}

// Returns the pixel format of the window. The samples must have the same format, or they can't be combined into the
// window's pixels.
static GLenum formatOfWindow() {
    GLint alphaBits = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_BACK, GL_FRAMEBUFFER_ATTACHMENT_ALPHA_SIZE, &alphaBits);
    return alphaBits > 0 ? GL_RGBA8 : GL_RGB8;
}

void SampledScreen::make() {
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    const GLenum format = formatOfWindow();
    glGenRenderbuffers(1, &m_pixels);
    glBindRenderbuffer(GL_RENDERBUFFER, m_pixels);
    // m_samples keeps the requested number. If 8 are requested and 4 are possible, the buffer gets
    // 4, but the next call with 8 still matches and doesn't rebuild it.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(m_samples, most), format, m_width, m_height);
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_pixels);
}

void SampledScreen::show() const {
    if (m_framebuffer == 0)
        return;
    // The scissor test would also clip the copy.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

} // namespace quintfell
