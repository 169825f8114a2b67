/*
 * Manages the GPU side of textures, which can vanish and come back while the Texture objects live
 * on. Each texture registers itself on construction, and uploads of whole pictures go through
 * send(), which replaces the GPU texture. When the context is lost the registry drops all GPU
 * textures, and when it returns it makes the render targets again and asks the restore callbacks
 * for pixels. Links count the users of a texture and request its pixels if it isn't loaded.
 */
#include "graphics/texture.h"

#include "core/lifetime/census.h"
#include "core/serialization/value.h"
#include "graphics/frame_link_counter.h"
#include "platform/gpu/gpu_device.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/loop/worker.h"
#include "platform/picture/picture_decoder.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// All existing textures, which must react when the GPU context is lost and made again. The registry is never destroyed,
// because some textures live until the process ends.
class Texture::Registry {
public:
    static Registry& instance() {
        static Registry& registry = *new Registry;
        return registry;
    }

    void add(Texture& texture) { m_textures.push_back(&texture); }

    void remove(Texture& texture) {
        // The search always succeeds, because the constructor adds each texture and only the
        // destructor removes it. The last entry fills the hole, so the order of the list isn't
        // kept.
        const auto place = std::ranges::find(m_textures, &texture);
        *place = m_textures.back();
        m_textures.pop_back();
    }

private:
    Registry()
        : m_lost(GpuDevice::instance().onLost([this] { unloadAll(); })),
          m_restored(GpuDevice::instance().onRestored([this] { restoreAll(); })) {}

    void unloadAll() {
        for (Texture* texture : m_textures)
            texture->unload();
    }

    // Walks over a copy, because a callback that restores pixels may create and destroy other textures.
    void restoreAll() {
        // Weak pointers let the walk skip a texture that an earlier callback destroyed. The lock
        // below keeps the current one alive during its own callback.
        std::vector<std::weak_ptr<Texture>> textures;
        for (Texture* texture : m_textures)
            textures.push_back(texture->weak_from_this());
        for (const auto& weak : textures)
            if (const auto texture = weak.lock()) {
                // The empty target must exist before the callback runs, because uploadPart() does
                // nothing without a GPU texture.
                if (texture->m_isTarget)
                    texture->makeTarget();
                texture->m_restore.call();
            }
    }

    std::vector<Texture*> m_textures;
    Subscription m_lost;
    Subscription m_restored;
};

static void passOn(bool isTaken) {
    if (!isTaken)
        throw GpuError("the GPU refused the picture");
}

std::shared_ptr<Texture> Texture::fromBitmap(const Bitmap& bitmap) {
    std::shared_ptr<Texture> texture(new Texture(bitmap.width, bitmap.height, false));
    // If this throws, the shared pointer destroys the texture, which also takes it out of the
    // registry.
    passOn(texture->upload(bitmap));
    return texture;
}

std::shared_ptr<Texture> Texture::fromAstc(std::span<const std::uint8_t> data) {
    const AstcPicture picture = AstcPicture::read(data);
    std::shared_ptr<Texture> texture(new Texture(picture.width, picture.height, false));
    passOn(texture->uploadAstc(data));
    return texture;
}

std::shared_ptr<Texture> Texture::renderTarget(int width, int height) {
    std::shared_ptr<Texture> texture(new Texture(width, height, true));
    // Unlike the other makers, this one doesn't throw when the GPU refuses. The refusal is logged,
    // and the texture stays without a GPU side.
    texture->makeTarget();
    return texture;
}

Texture::Texture(int width, int height, bool isTarget) : m_width(width), m_height(height), m_isTarget(isTarget) {
    Registry::instance().add(*this);
}

Texture::~Texture() {
    Registry::instance().remove(*this);
}

// While the GPU context is lost this returns true, because the pixels are requested again when the context is back.
template <class... Pixels>
bool Texture::send(std::string_view maker, const Pixels&... pixels) {
    if (!GpuDevice::instance().available())
        return true;
    try {
        // The new GPU texture is complete before the old one is released, so after a refusal the
        // old pixels are still shown.
        m_gpu = std::make_unique<GpuTexture>(pixels...);
        return true;
    } catch (const GpuError& refusal) {
        refusal.log(maker);
        return false;
    }
}

void Texture::makeTarget() {
    send("renderTarget", m_width, m_height);
}

// A bitmap that has a size but no pixels changes nothing. With it, fromBitmap() makes a page that has no pixels yet.
bool Texture::upload(const Bitmap& bitmap) {
    return bitmap.pixels.empty() || send("fromNativeBitmapData", bitmap);
}

bool Texture::uploadAstc(std::span<const std::uint8_t> data) {
    return send("fromAtf", AstcPicture::read(data));
}

bool Texture::uploadWhenDrawn(Bitmap bitmap) {
    return send("fromNativeBitmapData", std::make_shared<const Bitmap>(std::move(bitmap)));
}

void Texture::uploadLater(const Value& file) {
    // One transparent pixel stands in until the picture is decoded.
    upload(Bitmap::transparent(1, 1));
    const auto decode = [file] { return decodePicture(file.bytes()); };
    // The weak pointer means that waiting work doesn't keep the texture alive. If it is gone by
    // then, the pixels are dropped.
    const auto show = [weak = weak_from_this()](Bitmap pixels) {
        if (const std::shared_ptr<Texture> alive = weak.lock())
            alive->uploadWhenDrawn(std::move(pixels));
    };
    Worker::instance().run(decode, show).keepForever();
}

void Texture::uploadPart(const Bitmap& bitmap, int x, int y) {
    // Without a GPU texture the part is lost, so the owner must keep its own copy and upload it in
    // the restore callback, as the shared pages do.
    if (m_gpu)
        m_gpu->write(bitmap, x, y);
}

void Texture::unload() {
    m_gpu.reset();
}

Bitmap Texture::read() const {
    return m_gpu ? m_gpu->read() : Bitmap::transparent(m_width, m_height);
}

TextureLink::TextureLink(std::shared_ptr<Texture> texture) : m_texture(std::move(texture)) {
    if (!m_texture)
        return;
    ++Census::textureLinks;
    ++m_texture->m_links;
    m_texture->m_lastLinkTime = FrameLinkCounter::time();
    // The link is already counted when the callback runs. While the context is lost nothing is
    // requested, because restoreAll() will call it later.
    if (!m_texture->loaded() && GpuDevice::instance().available())
        m_texture->m_restore.call();
}

TextureLink::~TextureLink() {
    // A link without a texture was never counted, so it mustn't lower the counters.
    if (!m_texture)
        return;
    --Census::textureLinks;
    --m_texture->m_links;
}

} // namespace quintfell
