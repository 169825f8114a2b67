#pragma once

#include "core/math/transform.h"
#include "display/skeleton/skeleton_data.h"

#include <memory>
#include <string_view>

namespace quintfell {

// The current state of a skeleton: the places of its bones and the attachments in its slots. An animation only changes
// the properties for which it has keys. The others stay unchanged until the skeleton is put at rest again. In the
// results the y axis points down, as everywhere in the scene.
class SkeletonPose {
public:
    explicit SkeletonPose(std::shared_ptr<const SkeletonData> data);

    const SkeletonData& data() const { return *m_data; }

    // Returns the bone's index, or NONE if there is no such bone.
    int findBone(std::string_view name) const;
    int findSlot(std::string_view name) const;

    void putAtRest();

    // Chooses a skin. Attachments that it doesn't have are taken from the skin "default". For an unknown name, returns
    // false and uses only "default".
    bool setSkin(std::string_view name);

    // Shows an attachment in a slot. An empty name empties the slot. Returns false if there is no such slot, or no such
    // attachment for it.
    bool setAttachment(std::string_view slotName, std::string_view attachment);

    void apply(const SkeletonData::Animation& animation, float time);

    // Computes the places of all bones. Call this after any change. The scale replaces the root's own scale at rest.
    void place(double scale);

    const Matrix& placement(int bone) const { return m_bones[static_cast<std::size_t>(bone)].placement; }

    // Returns the bone's scale along both axes, including its parents'. It is negative along a mirrored axis.
    Point scale(int bone) const;

    const SkeletonData::DrawOrder& drawOrder() const { return *m_drawOrder; }

    // Returns null for an empty slot.
    const SkeletonData::Attachment* attachment(int slot) const { return m_slots[static_cast<std::size_t>(slot)].shown; }

    const Tint& tint(int slot) const { return m_slots[static_cast<std::size_t>(slot)].tint; }

private:
    struct Bone {
        float x;
        float y;
        float rotation;
        float scaleX; // relative to its scale at rest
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
    std::vector<const SkeletonData::Skin*> m_skins; // searched in this order for an attachment
    double m_scale = 1;                             // replaces the root's own scale
    std::vector<Bone> m_bones;
    std::vector<Slot> m_slots;
    const SkeletonData::DrawOrder* m_drawOrder;
};

} // namespace quintfell
