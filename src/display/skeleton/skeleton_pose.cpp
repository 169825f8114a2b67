/*
 * Keeps the changing state of one skeleton beside its shared, constant data and turns it into bone
 * matrices. The functions apply and putAtRest store bone changes as plain numbers, which reach the
 * placements in the next place call. Slots change at once, because show resolves a name index to
 * an attachment through the chosen skins. A frame therefore calls apply, then place, and then
 * reads the results.
 */
#include "display/skeleton/skeleton_pose.h"

#include "core/math/numbers.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

using Data = SkeletonData;

static constexpr std::string_view DEFAULT_SKIN = "default";

SkeletonPose::SkeletonPose(std::shared_ptr<const SkeletonData> data)
    : m_data(std::move(data)), m_bones(m_data->bones.size()), m_slots(m_data->slots.size()) {
    // The skins must be chosen before putAtRest, because show looks the attachments up in them.
    setSkin(DEFAULT_SKIN);
    putAtRest();
    place(1);
}

template <class Named>
static int findNamed(const std::vector<Named>& list, std::string_view name) {
    const auto found = std::ranges::find(list, name, &Named::name);
    return found == list.end() ? Data::NONE : static_cast<int>(found - list.begin());
}

int SkeletonPose::findBone(std::string_view name) const {
    return findNamed(m_data->bones, name);
}

int SkeletonPose::findSlot(std::string_view name) const {
    return findNamed(m_data->slots, name);
}

void SkeletonPose::putAtRest() {
    for (std::size_t i = 0; i < m_bones.size(); ++i) {
        const Data::Bone& bone = m_data->bones[i];
        // The old placement stays until the next place call. The scale is 1 because it is a factor
        // on the scale at rest.
        m_bones[i] = {bone.x, bone.y, bone.rotation, 1, 1, m_bones[i].placement};
    }
    for (std::size_t i = 0; i < m_slots.size(); ++i) {
        m_slots[i].tint = m_data->slots[i].tint;
        show(static_cast<int>(i), m_data->slots[i].attachment);
    }
    m_drawOrder = &m_data->drawOrder;
}

bool SkeletonPose::setSkin(std::string_view name) {
    m_skins.clear();
    for (const std::string_view wanted : {name, DEFAULT_SKIN})
        if (const auto skin = m_data->skins.find(wanted); skin != m_data->skins.end())
            m_skins.push_back(&skin->second);
    // The slots keep their name indices, but their pointers lead into the former skins, so each
    // attachment is looked up again.
    for (std::size_t i = 0; i < m_slots.size(); ++i)
        show(static_cast<int>(i), m_slots[i].name);
    return m_data->skins.contains(name);
}

const Data::Attachment* SkeletonPose::findAttachment(int slot, int name) const {
    for (const Data::Skin* skin : m_skins)
        if (const auto found = skin->find({slot, name}); found != skin->end())
            return &found->second;
    return nullptr;
}

void SkeletonPose::show(int slot, int name) {
    Slot& changed = m_slots[static_cast<std::size_t>(slot)];
    // The name is kept even if no skin has it, so that a later setSkin can still find its
    // attachment.
    changed.name = name;
    changed.shown = findAttachment(slot, name);
}

bool SkeletonPose::setAttachment(std::string_view slotName, std::string_view attachment) {
    const int slot = findSlot(slotName);
    if (slot == Data::NONE)
        return false;
    int name = Data::NONE;
    if (!attachment.empty()) {
        const auto& names = m_data->attachmentNames;
        // An unknown text gives the size of the list, an index under which the reader stores no
        // attachment. The lookup then fails and the slot stays as it was.
        name = static_cast<int>(std::find(names.begin(), names.end(), attachment) - names.begin());
        if (!findAttachment(slot, name))
            return false;
    }
    show(slot, name);
    return true;
}

template <class T>
static const T& stepAt(const Data::Steps<T>& steps, float time) {
    // Finds the first later step and goes one back: with steps at 0, 0.5 and 1, the time 0.5 gives
    // the second. One step must not be later than the time, so the reader puts one at 0.
    const auto next =
        std::upper_bound(steps.begin(), steps.end(), time, [](float at, const auto& step) { return at < step.first; });
    return std::prev(next)->second;
}

void SkeletonPose::apply(const Data::Animation& animation, float time) {
    for (const Data::Timeline& timeline : animation.timelines)
        set(timeline.property, static_cast<std::size_t>(timeline.target), timeline.at(time));
    for (const auto& [slot, steps] : animation.attachments)
        if (const int name = stepAt(steps, time); name != m_slots[static_cast<std::size_t>(slot)].name)
            show(slot, name);
    // The pose keeps a pointer into the animation, which must live as long as this order is in
    // use.
    if (!animation.drawOrders.empty())
        m_drawOrder = &stepAt(animation.drawOrders, time);
}

void SkeletonPose::set(Data::Property property, std::size_t target, const Data::Timeline::Values& values) {
    if (property == Data::Property::TINT) {
        m_slots[target].tint = {values[0], values[1], values[2], values[3]};
        return;
    }
    // Rotation and position are offsets from rest: 30 degrees at rest and a value of 15 give 45.
    // Scale is stored as a factor, which ownScale multiplies by the scale at rest.
    const Data::Bone& rest = m_data->bones[target];
    Bone& bone = m_bones[target];
    if (property == Data::Property::ROTATION) {
        bone.rotation = rest.rotation + values[0];
    } else if (property == Data::Property::POSITION) {
        bone.x = rest.x + values[0];
        bone.y = rest.y + values[1];
    } else {
        bone.scaleX = values[0];
        bone.scaleY = values[1];
    }
}

Point SkeletonPose::ownScale(std::size_t bone) const {
    const Data::Bone& rest = m_data->bones[bone];
    const bool isRoot = rest.parent == Data::NONE;
    return {m_bones[bone].scaleX * (isRoot ? m_scale : rest.scaleX),
            m_bones[bone].scaleY * (isRoot ? m_scale : rest.scaleY)};
}

Point SkeletonPose::scale(int bone) const {
    Point scale{1, 1};
    for (; bone != Data::NONE; bone = m_data->bones[static_cast<std::size_t>(bone)].parent) {
        const Point own = ownScale(static_cast<std::size_t>(bone));
        scale = {scale.x * own.x, scale.y * own.y};
    }
    return scale;
}

void SkeletonPose::place(double scale) {
    m_scale = scale;
    // Flips the y axis once, at the root, and children inherit it: a root at y = 10 lands at -10.
    const Matrix upright{1, 0, 0, -1, 0, 0};
    // A parent must be placed before its children. The reader ensures this by giving parents lower
    // indices.
    for (std::size_t i = 0; i < m_bones.size(); ++i) {
        Bone& bone = m_bones[i];
        const int parent = m_data->bones[i].parent;
        const double radians = toRadians(bone.rotation);
        const double cosine = std::cos(radians);
        const double sine = std::sin(radians);
        const auto [scaleX, scaleY] = ownScale(i);
        bone.placement = {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, bone.x, bone.y};
        bone.placement.concat(parent == Data::NONE ? upright : placement(parent));
    }
}

} // namespace quintfell
