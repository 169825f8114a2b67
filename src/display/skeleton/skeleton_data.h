#pragma once

#include "display/skeleton/key_curve.h"
#include "graphics/blend_mode.h"
#include "graphics/tint.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace quintfell {

// The parts and animations of a skeleton. This data is read once, never changes, and is shared by all
// SkeletonAnimations that show the skeleton. Each of them has its own SkeletonPose for the current state. Parts refer
// to each other by index. The y axis points up. Angles are in degrees, counter-clockwise.
struct SkeletonData {
    static constexpr int NONE = -1;

    // A bone is placed relative to its parent, which has a smaller index.
    struct Bone {
        std::string name;
        int parent = NONE;
        float x = 0;
        float y = 0;
        float rotation = 0;
        float scaleX = 1;
        float scaleY = 1;
    };

    // A slot on a bone, which shows one attachment at a time.
    struct Slot {
        std::string name;
        int bone;
        int attachment; // the index of the attachment's name
        Tint tint;
        BlendMode blendMode;
    };

    // A picture on triangles, whose corners are in the coordinates of the slot's bone.
    struct Attachment {
        struct Corner {
            float x;
            float y;
            float u; // from 0 to 1 across the region
            float v;
        };

        int region;
        Tint tint;
        std::vector<Corner> corners;
        std::vector<std::uint16_t> triangles;
    };

    // The attachments, by the indexes of their slot and name.
    using Skin = std::map<std::pair<int, int>, Attachment>;

    enum class Property : std::uint8_t { ROTATION, POSITION, SCALE, TINT };

    // The keys of one property of a bone or slot. The first key is at time 0. The values of bones are relative to the
    // skeleton at rest.
    struct Timeline {
        using Values = std::array<float, 4>;

        struct Key {
            float time;
            Values values;
            KeyCurve toNext;
        };

        Property property;
        int target;
        std::vector<Key> keys;

        Values at(float time) const;
    };

    // A value that changes in steps. Each entry is a time and the value from then on; the first time is 0.
    template <class T>
    using Steps = std::vector<std::pair<float, T>>;

    using DrawOrder = std::vector<std::uint16_t>;

    struct Animation {
        double duration = 0; // in seconds
        std::vector<Timeline> timelines;
        std::vector<std::pair<int, Steps<int>>> attachments; // each with the index of its slot
        Steps<DrawOrder> drawOrders;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    DrawOrder drawOrder; // the order of the slots at rest, the lowest first
    std::vector<std::string> attachmentNames;
    std::map<std::string, Skin, std::less<>> skins;
    std::map<std::string, Animation, std::less<>> animations;
};

} // namespace quintfell
