/*
 * Creates textures on the GPU, fills them with pixels and turns refusals into GpuError. The public
 * constructors first run the private one, which leaves the new texture bound, so the upload that
 * follows needs no bind of its own. Pixels can also wait in main memory until bind() first needs
 * them. Once sent, or when the texture ends, they are passed to the Worker to be released.
 */
#include "platform/gpu/gpu_texture.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/gpu/gpu_device.h"
#include "platform/loop/worker.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <utility>

namespace quintfell {

void GpuError::log(std::string_view maker) const {
    const GpuDevice& device = GpuDevice::instance();
    Logger::error(concat("[Frame][", maker, "] context.driverInfo:", device.driverInfo(),
                         ", started: ", device.available(), ", ", what()));
}

static void forgetEarlierErrors() {
    // GL keeps an error until it is read. Without this loop, check() could blame this texture for
    // the failure of an earlier call.
    while (glGetError() != GL_NO_ERROR) {
    }
}

// The other constructors call this one first. So the destructor frees the GL name even if they throw later.
GpuTexture::GpuTexture(Sides sides) : m_width(sides.width), m_height(sides.height) {
    const int longest = GpuDevice::instance().longestSide();
    // Refuses before a GL name exists, because the destructor doesn't run if this constructor
    // throws.
    if (std::max(m_width, m_height) > longest)
        throw GpuError(concat(m_width, " x ", m_height, " is too large for a GPU that takes ", longest));
    forgetEarlierErrors();
    glGenTextures(1, &m_name);
    glBindTexture(GL_TEXTURE_2D, m_name);
}

GpuTexture::GpuTexture(const Bitmap& bitmap) : GpuTexture(Sides{bitmap.width, bitmap.height}) {
    sendPixels(bitmap.pixels.data());
    check();
}

GpuTexture::GpuTexture(std::shared_ptr<const Bitmap> bitmap) : GpuTexture(Sides{bitmap->width, bitmap->height}) {
    m_unsent = std::move(bitmap);
}

GpuTexture::GpuTexture(const AstcPicture& picture) : GpuTexture(Sides{picture.width, picture.height}) {
    // The ASTC constants are consecutive, so format() 0 selects blocks of 4x4 and 1 selects 5x4.
    if (GpuDevice::instance().readsAstc())
        glCompressedTexImage2D(GL_TEXTURE_2D, 0, GL_COMPRESSED_RGBA_ASTC_4x4 + picture.format(), m_width, m_height, 0,
                               static_cast<GLsizei>(picture.blocks.size()), picture.blocks.data());
    else
        sendPixels(decodeAstc(picture).pixels.data());
    check();
}

GpuTexture::GpuTexture(int width, int height) : GpuTexture(Sides{width, height}) {
    // A null pointer reserves the memory without filling it. The framebuffer needs this storage
    // before it can be drawn into.
    sendPixels(nullptr);
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_name, 0);
    check();
}

GpuTexture::~GpuTexture() {
    discardUnsent();
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteTextures(1, &m_name);
}

void GpuTexture::sendPixels(const std::uint8_t* pixels) const {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, m_width, m_height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void GpuTexture::check() const {
    if (const GLenum error = glGetError(); error != GL_NO_ERROR)
        throw GpuError(concat(m_width, " x ", m_height, " was refused with error ", error));
}

bool GpuTexture::bind() const {
    glBindTexture(GL_TEXTURE_2D, m_name);
    return !m_unsent || sendUnsent();
}

// Keeps refused pixels, because the GPU may have room for them in the next frame.
bool GpuTexture::sendUnsent() const {
    forgetEarlierErrors();
    sendPixels(m_unsent->pixels.data());
    try {
        check();
    } catch (const GpuError& refusal) {
        // Each later bind() tries again, but only the first refusal is logged.
        if (!std::exchange(m_isRefusalLogged, true))
            refusal.log("fromNativeBitmapData");
        return false;
    }
    discardUnsent();
    return true;
}

void GpuTexture::discardUnsent() const {
    if (m_unsent)
        Worker::instance().discard(std::exchange(m_unsent, nullptr));
}

void GpuTexture::write(const Bitmap& bitmap, int x, int y) {
    // Sends waiting pixels first, because glTexSubImage2D can only change a texture that already
    // has storage.
    bind();
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    bitmap.pixels.data());
}

Bitmap GpuTexture::read() const {
    Bitmap bitmap = Bitmap::transparent(m_width, m_height);
    // For a texture without its own framebuffer the name is 0, which would select the window
    // instead.
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glReadPixels(0, 0, m_width, m_height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    return bitmap;
}

} // namespace quintfell
