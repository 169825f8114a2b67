#include "platform/gpu/gpu_texture.h"

#include "platform/gpu/gpu_device.h"

#include <GLES3/gl32.h>

namespace quintfell {

static void sendPixels(int width, int height, const std::uint8_t* pixels) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

GpuTexture::GpuTexture(const Bitmap& bitmap) : m_width(bitmap.width), m_height(bitmap.height) {
    makeName();
    sendPixels(m_width, m_height, bitmap.pixels.data());
}

GpuTexture::GpuTexture(const AstcPicture& picture) : m_width(picture.width), m_height(picture.height) {
    makeName();
    if (GpuDevice::instance().readsAstc())
        glCompressedTexImage2D(GL_TEXTURE_2D, 0, GL_COMPRESSED_RGBA_ASTC_4x4 + picture.format(), m_width, m_height, 0,
                               static_cast<GLsizei>(picture.blocks.size()), picture.blocks.data());
    else
        sendPixels(m_width, m_height, decodeAstc(picture).pixels.data());
}

GpuTexture::GpuTexture(int width, int height) : m_width(width), m_height(height) {
    makeName();
    sendPixels(width, height, nullptr);
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_name, 0);
}

GpuTexture::~GpuTexture() {
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteTextures(1, &m_name);
}

void GpuTexture::makeName() {
    glGenTextures(1, &m_name);
    glBindTexture(GL_TEXTURE_2D, m_name);
}

void GpuTexture::write(const Bitmap& bitmap, int x, int y) {
    glBindTexture(GL_TEXTURE_2D, m_name);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    bitmap.pixels.data());
}

Bitmap GpuTexture::read() const {
    Bitmap bitmap = Bitmap::transparent(m_width, m_height);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glReadPixels(0, 0, m_width, m_height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    return bitmap;
}

} // namespace quintfell
