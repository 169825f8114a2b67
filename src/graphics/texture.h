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

// A page of pixels on the GPU, from which any number of frames are cut. Its pixels may go and come back while frames
// point at it: the atlas budget unloads pages that nothing shows, and a phone may take the whole GPU context away.
// A page without pixels draws nothing. The log tells whatever the GPU refuses.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // Throws GpuError when the GPU refuses it.
    static std::shared_ptr<Texture> fromBitmap(const Bitmap& bitmap);

    // One compressed picture (see AstcPicture). Throws DataError, and GpuError too.
    static std::shared_ptr<Texture> fromAstc(std::span<const std::uint8_t> data);

    // Something to draw into. It comes back empty when the GPU context was lost. One that the GPU refuses has no
    // pixels.
    static std::shared_ptr<Texture> renderTarget(int width, int height);

    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    int width() const { return m_width; }
    int height() const { return m_height; }

    // Puts new pixels into the page; frames cut from it stay valid. Pixels of another size are stretched over the page,
    // so a single one can stand in for it. False when the GPU refuses them: then the page stays as it is.
    bool upload(const Bitmap& bitmap);
    bool uploadAstc(std::span<const std::uint8_t> data);

    // The same, but the pixels wait until something of the page is drawn.
    bool uploadWhenDrawn(Bitmap bitmap);

    // The Worker decodes a picture file that is known to be sound. The page is empty until its pixels come.
    void uploadLater(const Value& file);

    // Changes only the pixels from (x, y) on.
    void uploadPart(const Bitmap& bitmap, int x, int y);

    void unload();

    bool loaded() const { return m_gpu != nullptr; }

    // Called when it is time to bring the pixels back: after the GPU context was lost and made again, and when
    // something begins to show a page that was unloaded.
    [[nodiscard]] Subscription onRestore(std::function<void()> restore) { return m_restore.add(std::move(restore)); }

    const GpuTexture* gpu() const { return m_gpu.get(); }

    // The pixels of a texture that was drawn into.
    Bitmap read() const;

    // How many visible things show the page now, and the frame time at which the last one began to.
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

// Held by whatever shows a page, for as long as it shows it: linked pages are never unloaded. Loaders and caches hold
// none.
class TextureLink {
public:
    TextureLink() = default;
    explicit TextureLink(std::shared_ptr<Texture> texture);

    TextureLink(const TextureLink& other) : TextureLink(other.m_texture) {}
    TextureLink(TextureLink&& other) noexcept : m_texture(std::move(other.m_texture)) {}

    // The new link is taken before the old one is given back, so that a page shown by both never counts as unused.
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
