#pragma once

#include "core/events/callbacks.h"
#include "platform/picture/bitmap.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

namespace quintfell {

class GpuTexture;
class Value;

// A page of pixels on the GPU, which any number of frames can use. Its pixels may be unloaded and restored while frames
// refer to it: the atlas budget unloads pages that nothing shows, and a phone may take away the whole GPU context. A
// page without pixels draws nothing. Everything that the GPU refuses is logged.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // Throws GpuError if the GPU refuses the bitmap.
    static std::shared_ptr<Texture> fromBitmap(const Bitmap& bitmap);

    // Makes a texture of a compressed picture (see AstcPicture). Throws DataError or GpuError.
    static std::shared_ptr<Texture> fromAstc(std::span<const std::uint8_t> data);

    // Makes a texture to draw into. It is empty again after the GPU context was lost. If the GPU refuses it, the
    // texture has no pixels.
    static std::shared_ptr<Texture> renderTarget(int width, int height);

    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    int width() const { return m_width; }
    int height() const { return m_height; }

    // Replaces the pixels of the page; its frames stay valid. A bitmap of another size is stretched over the page, so a
    // single pixel can stand in for it. Returns false and changes nothing if the GPU refuses the bitmap.
    bool upload(const Bitmap& bitmap);
    bool uploadAstc(std::span<const std::uint8_t> data);

    // Like upload(), but sends the pixels to the GPU only when the page is drawn. If the GPU refuses them, they are
    // sent again in the next frame.
    bool uploadWhenDrawn(Bitmap bitmap);

    // Lets the Worker decode a picture file, which must be valid. Until that is done, the page is transparent but
    // counts as loaded.
    void uploadLater(const Value& file);

    // Replaces a part of the pixels. The bitmap's top left corner is placed at (x, y).
    void uploadPart(const Bitmap& bitmap, int x, int y);

    void unload();

    bool loaded() const { return m_gpu != nullptr; }

    // Calls back when the pixels must be uploaded again: after the GPU context was lost and made again, and when
    // something begins to show an unloaded page.
    [[nodiscard]] Subscription onRestore(std::function<void()> restore) { return m_restore.add(std::move(restore)); }

    const GpuTexture* gpu() const { return m_gpu.get(); }

    // Returns the pixels of a texture that was drawn into.
    Bitmap read() const;

    // The number of links on the page, and the frame time at which the last one was made.
    int links() const { return m_links; }

    std::int64_t lastLinkTime() const { return m_lastLinkTime; }

private:
    friend class TextureLink;
    class Registry;

    Texture(int width, int height, bool isTarget);
    void makeTarget();

    template <class... Pixels>
    bool send(std::string_view maker, const Pixels&... pixels);

    int m_width;
    int m_height;
    bool m_isTarget;
    std::unique_ptr<GpuTexture> m_gpu;
    Callbacks<> m_restore;
    int m_links = 0;
    std::int64_t m_lastLinkTime = 0;
};

// Keeps the atlas budget from unloading a page. Every object that shows a page holds a link on it; caches hold none.
class TextureLink {
public:
    TextureLink() = default;
    explicit TextureLink(std::shared_ptr<Texture> texture);

    TextureLink(const TextureLink& other) : TextureLink(other.m_texture) {}
    TextureLink(TextureLink&& other) noexcept : m_texture(std::move(other.m_texture)) {}

    // Takes the new link before it releases the old one, so that a page with both links never counts as unused.
    TextureLink& operator=(TextureLink other) noexcept {
        std::swap(m_texture, other.m_texture);
        return *this;
    }

    ~TextureLink();

    Texture* get() const { return m_texture.get(); }

private:
    std::shared_ptr<Texture> m_texture;
};

} // namespace quintfell
