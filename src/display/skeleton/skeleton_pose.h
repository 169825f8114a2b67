#pragma once

#include "core/math/transform.h"
#include "display/skeleton/skeleton_data.h"

#include <memory>
#include <string_view>

namespace quintfell {

// How one skeleton stands now: where its bones are, and what its slots show. Animations change only what they have keys
// for; the rest stays as it was, until the skeleton is put at rest again. Outside y points down, as everywhere in the
// scene.
class SkeletonPose {
public:
    explicit SkeletonPose(std::shared_ptr<const SkeletonData> data);

    const SkeletonData& data() const { return *m_data; }

    // NONE for a name that the skeleton lacks.
    int findBone(std::string_view name) const;
    int findSlot(std::string_view name) const;

    void putAtRest();

    // What the skin lacks is taken from the skin "default". False for an unknown name: then only that one is left.
    bool setSkin(std::string_view name);

    // False when the skeleton lacks the slot, or has no such attachment for it. No name empties the slot.
    bool setAttachment(std::string_view slotName, std::string_view attachment);

    void apply(const SkeletonData::Animation& animation, float time);

    // Works out where the bones are, after any change, with this scale in place of the one that the root has at rest.
    void place(double scale);

    const Matrix& placement(int bone) const { return m_bones[static_cast<std::size_t>(bone)].placement; }

    // The bone's scales, multiplied by those of its parents; below 0 along an axis that is mirrored.
    Point scale(int bone) const;

    const SkeletonData::DrawOrder& drawOrder() const { return *m_drawOrder; }

    // Null for an empty slot.
    const SkeletonData::Attachment* attachment(int slot) const { return m_slots[static_cast<std::size_t>(slot)].shown; }

    const Tint& tint(int slot) const { return m_slots[static_cast<std::size_t>(slot)].tint; }

private:
    struct Bone {
        float x;
        float y;
        float rotation;
        float scaleX; // times its scale at rest
        float scaleY;
        Matrix placement;
    };

    struct Slot {
        int name;
        const SkeletonData::Attachment* shown;
        Tint tint;
    };

    Point ownScale(std::size_t bone) const;
    const SkeletonData::Attachment* findAttachment(int slot, int name) const;
    void show(int slot, int name);
    void set(SkeletonData::Property property, std::size_t target, const SkeletonData::Timeline::Values& values);

    std::shared_ptr<const SkeletonData> m_data;
    std::vector<const SkeletonData::Skin*> m_skins; // the first one that has an attachment counts
    double m_scale = 1;                             // in place of the root's own
    std::vector<Bone> m_bones;
    std::vector<Slot> m_slots;
    const SkeletonData::DrawOrder* m_drawOrder;
};

} // namespace quintfell
