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

// What a skeleton is made of and how it can move. Read once, never changed, and shared by all that play it; where they
// are in their movement is a SkeletonPose. Parts refer to each other by index. y points up, angles are degrees and turn
// counter-clockwise.
struct SkeletonData {
    static constexpr int NONE = -1;

    // A bone lies in its parent, which stands before it in the list.
    struct Bone {
        std::string name;
        int parent = NONE;
        float x = 0;
        float y = 0;
        float rotation = 0;
        float scaleX = 1;
        float scaleY = 1;
    };

    // A place on a bone that shows one attachment at a time.
    struct Slot {
        std::string name;
        int bone;
        int attachment; // the name's index
        Tint tint;
        BlendMode blendMode;
    };

    // A picture on triangles, in the coordinates of the slot's bone.
    struct Attachment {
        struct Corner {
            float x;
            float y;
            float u; // 0 to 1 over the region
            float v;
        };

        int region;
        Tint tint;
        std::vector<Corner> corners;
        std::vector<std::uint16_t> triangles;
    };

    // By slot and name.
    using Skin = std::map<std::pair<int, int>, Attachment>;

    enum class Property : std::uint8_t { ROTATION, POSITION, SCALE, TINT };

    // One property of one bone or slot over time, from a key at 0 on. Bones move relative to their place at rest.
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

    // Something that changes in steps, the first one at 0: each value holds from its time on.
    template <class T>
    using Steps = std::vector<std::pair<float, T>>;

    using DrawOrder = std::vector<std::uint16_t>;

    struct Animation {
        double duration = 0; // seconds
        std::vector<Timeline> timelines;
        std::vector<std::pair<int, Steps<int>>> attachments; // by slot
        Steps<DrawOrder> drawOrders;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    DrawOrder drawOrder; // of the slots at rest, the lowest first
    std::vector<std::string> attachmentNames;
    std::map<std::string, Skin, std::less<>> skins;
    std::map<std::string, Animation, std::less<>> animations;
};

} // namespace quintfell
