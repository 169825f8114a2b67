/*
 * Feeds a transform track from a resource: load() subscribes to the resource, and an update that
 * finds it available builds a new movie.
 */
#include "display/animation/distortion.h"

#include "resources/res_pack_manager.h"

namespace quintfell {

Distortion::Distortion(std::string_view resId, int track) {
    load(resId, track);
}

std::unique_ptr<Distortion> Distortion::createIfAny(std::unique_ptr<Distortion> existing, const Archive& archive,
                                                    std::string_view key) {
    // Without the key, an existing distortion is destroyed on return.
    if (!archive.hasKey(key))
        return nullptr;
    if (!existing)
        return std::make_unique<Distortion>(archive.getDesc(key));
    existing->serialize(archive.getDesc(key));
    return existing;
}

void Distortion::serialize(const Archive& archive) {
    load(archive.getString("resource"), archive.getInteger("track"));
}

void Distortion::load(std::string_view resId, int track) {
    m_track = track;
    // Drops the old track, which would otherwise play on until the new resource arrives.
    m_movie = {};
    IResHandler& resource = ResPackManager::getHandlerOrEmpty(resId);
    // Set before acquire(), so that the callback finds it even if it runs within that call.
    m_resource = &resource;
    resource.acquire(m_listener, [this] { onResourceUpdated(); });
}

void Distortion::onResourceUpdated() {
    if (!m_resource->available())
        return;
    auto desc = m_resource->res<CompositeAnimationDesc>();
    // A "cyclic" in the resource's archive overrides the description's. This is read before desc
    // is moved away.
    const bool cyclic = m_resource->asArchive().getBool("cyclic", desc && desc->cyclic());
    m_movie = TransformMovie(std::move(desc), m_track, cyclic);
}

} // namespace quintfell
