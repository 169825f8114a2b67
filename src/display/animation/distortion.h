#pragma once

#include "core/events/subscription.h"
#include "core/serialization/archive.h"
#include "display/animation/transform_movie.h"

#include <memory>
#include <string_view>

namespace quintfell {

class IResHandler;

// Plays one part of a composite animation as a track. The owner applies the track's transform to an object, which then
// moves or fades. While the animation isn't loaded, the track is empty and complete, so that nobody waits for it. Each
// load restarts it.
class Distortion : public ISerializable {
public:
    explicit Distortion(std::string_view resId, int track = 0);
    explicit Distortion(const Archive& archive) { serialize(archive); }

    // For owners that read their description more than once. Updates the existing distortion from the key, or makes a
    // new one. Returns null if the description has no such key.
    static std::unique_ptr<Distortion> createIfAny(std::unique_ptr<Distortion> existing, const Archive& archive,
                                                   std::string_view key);

    // Reads "resource" and "track".
    void serialize(const Archive& archive) override;

    void tick() { m_movie.tick(); }

    // Returns null while the track is hidden, and a neutral transform while it is empty. Valid until the next tick.
    const Transform* transformOrNull() const { return m_movie.transformOrNull(); }

    double phase() const { return m_movie.phase(); }
    bool complete() const { return m_movie.complete(); }

    // Plays the track again from its first frame.
    void resetComplete() { m_movie.resetComplete(); }

private:
    void load(std::string_view resId, int track);
    void onResourceUpdated();

    int m_track = 0;
    TransformMovie m_movie;
    const IResHandler* m_resource = nullptr; // lives as long as the program
    Subscription m_listener;
};

} // namespace quintfell
