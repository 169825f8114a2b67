#pragma once

#include "core/serialization/byte_reader.h"
#include "platform/picture/astc.h"
#include "platform/picture/bitmap.h"

#include <memory>
#include <string_view>

namespace quintfell {

// Thrown when the GPU refuses a texture, because its memory is full or the texture is too large. Readers of pictures
// can handle it like invalid data. A later attempt may succeed.
class GpuError : public DataError {
public:
    using DataError::DataError;

    // Logs the error. The maker is the name of the operation that needed the texture, such as "fromAtf".
    void log(std::string_view maker) const;
};

// Pixels in the GPU's memory. The texture must be destroyed before the context. The constructors throw GpuError.
class GpuTexture {
public:
    explicit GpuTexture(const Bitmap& bitmap);

    // Sends the pixels to the GPU only when the texture is first drawn, because many loaded pictures are never visible.
    explicit GpuTexture(std::shared_ptr<const Bitmap> bitmap);

    // Keeps the picture compressed if the GPU can read it.
    explicit GpuTexture(const AstcPicture& picture);

    // Makes a texture to draw into. Its first content is undefined.
    GpuTexture(int width, int height);

    GpuTexture(const GpuTexture&) = delete;
    GpuTexture& operator=(const GpuTexture&) = delete;
    ~GpuTexture();

    int width() const { return m_width; }
    int height() const { return m_height; }

    void write(const Bitmap& bitmap, int x, int y);

    // Returns the pixels after all drawing has finished. Only for textures to draw into.
    Bitmap read() const;

    // Selects the texture for the next triangles. Returns false if the GPU refuses the pixels; the triangles must not
    // be drawn then.
    bool bind() const;

    unsigned framebuffer() const { return m_framebuffer; }

private:
    struct Sides {
        int width;
        int height;
    };

    // Makes only the GL name, without pixels.
    explicit GpuTexture(Sides sides);

    void sendPixels(const std::uint8_t* pixels) const;

    bool sendUnsent() const;
    void discardUnsent() const;

    // Throws GpuError if the GPU has refused the pixels.
    void check() const;

    int m_width;
    int m_height;
    unsigned m_name = 0;
    unsigned m_framebuffer = 0;
    mutable std::shared_ptr<const Bitmap> m_unsent;
    mutable bool m_isRefusalLogged = false;
};

} // namespace quintfell
