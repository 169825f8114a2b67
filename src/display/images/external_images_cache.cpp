/*
 * Keeps a fixed number of places for pictures and counts the users of each. Lookup and
 * registration both hand out a place through use(), whose pointer gives it back when it goes away.
 * A released place keeps its picture, which can be found again until findFree() offers the place
 * to another one.
 */
#include "display/images/external_images_cache.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/timers/timers.h"
#include "platform/gpu/gpu_texture.h"

#include <algorithm>

namespace quintfell {

ExternalImagesCache::ExternalImagesCache(std::string name, std::size_t size, std::int64_t deleteDelay)
    : m_name(std::move(name)), m_deleteDelay(deleteDelay), m_places(size) {
    std::ranges::generate(m_places, [] { return std::make_shared<Place>(); });
}

ExternalImagesCache::~ExternalImagesCache() {
    for (const auto& place : m_places)
        if (place->users > 0)
            Logger::warning(concat("[ExternalImagesCache:", m_name, "][disposing used(", place->users, ") resource][",
                                   place->url, "]"));
}

ExternalImagesCache::Used ExternalImagesCache::getOrNull(const std::string& url) {
    // Empty places have an empty address too, so the search would find one of them.
    if (url.empty())
        return nullptr;
    const auto known = std::ranges::find(m_places, url, [](const auto& place) { return place->url; });
    return known == m_places.end() ? nullptr : use(*known);
}

ExternalImagesCache::Used ExternalImagesCache::tryRegister(const std::string& url, const WebPicture& picture) {
    if (Used known = getOrNull(url))
        return known;
    const std::shared_ptr<Place> place = findFree();
    if (!place) {
        Logger::warning(concat("[ExternalImagesCache:", m_name, "][cache overflow]"));
        return nullptr;
    }
    // If toFrame() throws, nothing has been assigned yet and the place keeps its previous picture.
    try {
        *place = Place{url, picture.toFrame()};
    } catch (const GpuError&) {
        Logger::warning(concat("[ExternalImagesCache][tryRegister] bitmapData.width: ", picture.pixels.width));
        Logger::warning(concat("[ExternalImagesCache][tryRegister] url: ", url));
        throw;
    }
    return use(place);
}

// Users share the ownership of their place, so the cache may be destroyed before them.
ExternalImagesCache::Used ExternalImagesCache::use(const std::shared_ptr<Place>& place) {
    ++place->users;
    // The deleter frees no frame, it just counts down. Copies of the pointer share it, so together
    // they count as one user.
    return {&place->frame, [place](const Frame*) {
                --place->users;
                place->releasedAt = FrameTimer::globalTimer().time();
            }};
}

std::shared_ptr<ExternalImagesCache::Place> ExternalImagesCache::findFree() {
    const std::int64_t now = FrameTimer::globalTimer().time();
    for (std::size_t i = 0; i < m_places.size(); ++i) {
        const std::shared_ptr<Place>& place = m_places[m_next];
        // Moves on before the check, so that the next search begins behind the place returned now
        // and places are reused in turn.
        m_next = (m_next + 1) % m_places.size();
        // With a delay of 100, a place released at 500 is free from 600 on.
        if (place->url.empty() || (place->users == 0 && place->releasedAt + m_deleteDelay <= now))
            return place;
    }
    return nullptr;
}

} // namespace quintfell
