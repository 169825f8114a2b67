#pragma once

#include "core/events/subscription.h"
#include "core/serialization/archive.h"
#include "display/animation/transform_movie.h"

#include <memory>
#include <string_view>

namespace quintfell {

class IResHandler;

// A track, played frame by frame, that fades, pushes or moves whatever its owner applies it to. The track is one part
// of a composite animation. Until that is loaded, and when it can't be, the track is empty and complete, so that nobody
// waits for it; each load starts it anew.
class Distortion : public ISerializable {
public:
    explicit Distortion(std::string_view resId, int track = 0);
    explicit Distortion(const Archive& archive) { serialize(archive); }

    // For owners that read their own description again: what it says under the key updates the distortion that they
    // have, makes them one, or takes it from them.
    static std::unique_ptr<Distortion> createIfAny(std::unique_ptr<Distortion> existing, const Archive& archive,
                                                   std::string_view key);

    // From "resource" and "track".
    void serialize(const Archive& archive) override;

    void tick() { m_movie.tick(); }

    // Null while the track has nothing to show. Apply it at once; it changes with the next tick.
    const Transform* transformOrNull() const { return m_movie.transformOrNull(); }

    double phase() const { return m_movie.phase(); }
    bool complete() const { return m_movie.complete(); }

    // Starts again.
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
