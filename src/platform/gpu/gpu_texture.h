#pragma once

#include "core/serialization/byte_reader.h"
#include "platform/picture/astc.h"
#include "platform/picture/bitmap.h"

#include <memory>
#include <string_view>

namespace quintfell {

// The GPU takes no such texture: its memory is full, or a side is longer than it allows. For whoever reads pictures it
// is one that can't be had; later it may be.
class GpuError : public DataError {
public:
    using DataError::DataError;

    // The maker is the operation that wanted the texture, such as "fromAtf".
    void log(std::string_view maker) const;
};

// Pixels in the GPU's memory. It must end before the context does. Making one throws GpuError.
class GpuTexture {
public:
    explicit GpuTexture(const Bitmap& bitmap);

    // Sends the pixels when it is first drawn. Much is loaded that nobody looks at.
    explicit GpuTexture(std::shared_ptr<const Bitmap> bitmap);

    // Stays compressed where the GPU can read it so.
    explicit GpuTexture(const AstcPicture& picture);

    // Something to draw into; nobody knows what is in it at first.
    GpuTexture(int width, int height);

    GpuTexture(const GpuTexture&) = delete;
    GpuTexture& operator=(const GpuTexture&) = delete;
    ~GpuTexture();

    int width() const { return m_width; }
    int height() const { return m_height; }

    void write(const Bitmap& bitmap, int x, int y);

    // Waits until everything is drawn. Only for textures that are drawn into.
    Bitmap read() const;

    // The next triangles are drawn with it. False while the GPU refuses its pixels: then nothing may be drawn.
    bool bind() const;

    unsigned framebuffer() const { return m_framebuffer; }

private:
    struct Sides {
        int width;
        int height;
    };

    // A name without pixels.
    explicit GpuTexture(Sides sides);

    void sendPixels(const std::uint8_t* pixels) const;

    bool sendUnsent() const;
    void discardUnsent() const;

    // Asks whether it took what it was sent.
    void check() const;

    int m_width;
    int m_height;
    unsigned m_name = 0;
    unsigned m_framebuffer = 0;
    mutable std::shared_ptr<const Bitmap> m_unsent;
    mutable bool m_isRefusalLogged = false;
};

} // namespace quintfell
