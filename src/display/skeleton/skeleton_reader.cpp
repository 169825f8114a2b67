/*
 * Turns a tree of values into skeleton data in which names are replaced by indices. It reads
 * bones, slots, skins and animations in that order, since each part refers to names or rest values
 * from the parts before it. Names are resolved through index maps that grow while reading, and an
 * unknown bone, slot or region ends the reading with a DataError. Lists, maps, kept names and
 * generated corners and draw orders all count towards one limit on the total size.
 */
#include "display/skeleton/skeleton_reader.h"

#include "core/math/numbers.h"
#include "core/math/transform.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace quintfell {

namespace {

using Data = SkeletonData;

// A limit is needed because parts of the tree may be shared, so that a small file could describe a huge skeleton.
constexpr std::size_t MOST_ELEMENTS = 1'000'000;

// Serves for a single read, since read moves the finished data out and the index maps and the
// count are not reset.
class SkeletonReader {
public:
    SkeletonReader(const std::vector<std::string>& regions, bool withMeshes)
        : m_regions(regions), m_withMeshes(withMeshes) {}

    // The order of the four loops matters. Slots look up their bones, skins look up slots, and
    // animations need the tint, attachment and draw order that the slots have at rest.
    Data read(const Value& tree) {
        for (const Value& bone : elements(tree["bones"]))
            readBone(bone);
        for (const Value& slot : elements(tree["slots"]))
            readSlot(slot);
        for (const auto& [name, skin] : entries(tree["skins"]))
            readSkin(skin, m_data.skins[name]);
        for (const auto& [name, animation] : entries(tree["animations"]))
            readAnimation(animation, m_data.animations[name]);
        return std::move(m_data);
    }

private:
    using Index = std::map<std::string, int, std::less<>>;

    template <class... Parts>
    [[noreturn]] static void fail(const Parts&... parts) {
        throw DataError(concat("skeleton: ", parts...));
    }

    // Counts a list each time it is visited, not once per object, so a list that many parents
    // share uses up the limit again for each of them.
    const Value::List& elements(const Value& list) {
        count(list.list().size());
        return list.list();
    }

    const ValueMap& entries(const Value& map) {
        count(map.map().size());
        return map.map();
    }

    Value::Numbers numbers(const Value& list) {
        Value::Numbers numbers = list.numbers();
        count(numbers.size());
        // NaN must be stopped here, because it would pass range checks such as the one in
        // readMesh: both of its comparisons are false for NaN.
        if (!std::all_of(numbers.begin(), numbers.end(), [](double number) { return std::isfinite(number); }))
            fail("a list with something that is no number");
        return numbers;
    }

    // Counts every letter that is kept, because one long text may be the name of all bones and slots.
    const std::string& keptName(const Value& name) {
        count(name.text().size());
        return name.text();
    }

    // The sum runs over the whole skeleton. Exactly 1,000,000 elements still pass, and one more
    // fails.
    void count(std::size_t elements) {
        m_elements += elements;
        if (m_elements > MOST_ELEMENTS)
            fail("too large");
    }

    static float number(const Value& from, std::string_view key, double otherwise = 0) {
        const Value& value = from[key];
        // A missing value, or one of another type, gives the default. The check for finite values
        // comes after the cast, so that a number too large for a float, such as 1e300, is also
        // refused.
        const auto number = static_cast<float>(value.isNumber() ? value.number() : otherwise);
        if (!std::isfinite(number))
            fail(key, " is no number");
        return number;
    }

    // Reads a colour as RRGGBBAA. A missing colour is white.
    static Tint tint(const Value& value) {
        if (value.isNone())
            return {};
        const std::string& text = value.text();
        std::uint32_t color = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), color, 16);
        // The length is checked because shorter texts also parse, and the end because parsing
        // stops at the first character that is no hexadecimal digit. "FF800080" gives the colour
        // 0xFF8000 and the alpha 128 / 255, about 0.5, while "FF8000" fails.
        if (text.size() != 8 || error != std::errc() || end != text.data() + text.size())
            fail("wrong colour ", value.toText());
        return Tint::fromColor(color >> 8, static_cast<float>(color & 0xFF) / 255);
    }

    static int find(const Index& index, std::string_view kind, const Value& name) {
        const auto found = index.find(name.text());
        if (found == index.end())
            fail("unknown ", kind, " ", name.text());
        return found->second;
    }

    int findBone(const Value& name) const { return find(m_bones, "bone", name); }
    int findSlot(const Value& name) const { return find(m_slots, "slot", name); }

    // Returns the index of the name. An empty name means no attachment.
    int attachmentName(const Value& name) {
        if (name.text().empty())
            return Data::NONE;
        // The size of the list before the insertion is the index of a new name: the first gets 0,
        // the second 1. Slots, skins and animations share this list, so equal names have equal
        // indices everywhere.
        const auto [entry, isNew] = m_names.try_emplace(name.text(), m_data.attachmentNames.size());
        if (isNew)
            m_data.attachmentNames.push_back(keptName(name));
        return entry->second;
    }

    void readBone(const Value& from) {
        Data::Bone bone;
        bone.name = keptName(from["name"]);
        // Finds only bones that were read before, so a parent has a lower index than its children
        // and no bone can be its own ancestor. SkeletonPose::place relies on this order.
        if (!from["parent"].text().empty())
            bone.parent = findBone(from["parent"]);
        bone.x = number(from, "x");
        bone.y = number(from, "y");
        bone.rotation = number(from, "rotation");
        bone.scaleX = number(from, "scaleX", 1);
        bone.scaleY = number(from, "scaleY", 1);
        // The index is taken before the bone is appended. If a name occurs twice, both bones are
        // kept, but the name leads to the first.
        m_bones.emplace(bone.name, m_data.bones.size());
        m_data.bones.push_back(std::move(bone));
    }

    // Either the name "additive" or the flag is enough for ADD, and the flag wins over another
    // name. The name "normal" becomes AUTO here and doesn't reach blendModeFromString.
    static BlendMode blendMode(const Value& slot) {
        const std::string& name = slot["blend"].text();
        if (name == "additive" || slot["additive"].boolean())
            return BlendMode::ADD;
        return name == "normal" ? BlendMode::AUTO : blendModeFromString(name);
    }

    void readSlot(const Value& from) {
        // Draw orders store slots in 16 bits. The check allows 65,536 slots, whose last index is
        // 65,535.
        if (m_data.slots.size() > 0xFFFF)
            fail("too many slots");
        // At rest the slots are drawn in the order in which they were read.
        m_data.drawOrder.push_back(static_cast<std::uint16_t>(m_data.slots.size()));
        m_slots.emplace(keptName(from["name"]), m_data.slots.size());
        m_data.slots.push_back({from["name"].text(), findBone(from["bone"]), attachmentName(from["attachment"]),
                                tint(from["color"]), blendMode(from)});
    }

    void readSkin(const Value& from, Data::Skin& skin) {
        for (const auto& [slotName, attachments] : entries(from)) {
            const int slot = findSlot(slotName);
            // The key joins the slot and the name index, so the same name can stand for different
            // attachments in different slots. The name gets its index even if readAttachment then
            // skips the attachment.
            for (const auto& [name, attachment] : entries(attachments))
                readAttachment(attachment, name, skin, {slot, attachmentName(name)});
        }
    }

    void readAttachment(const Value& from, const std::string& name, Data::Skin& skin, std::pair<int, int> place) {
        const std::string& type = from["type"].text();
        const bool isMesh = type == "mesh";
        // Meshes are skipped unless they were asked for, and types other than "mesh" and "region"
        // are skipped without an error. A missing type counts as a region.
        if (isMesh ? !m_withMeshes : !type.empty() && type != "region")
            return;

        // The last text that isn't empty wins: "path" before "name", and "name" before the key in
        // the skin. For the key "head" with the name "head2" and the path "faces/head", the region
        // is "faces/head".
        const std::string* region = &name;
        for (const std::string_view key : {"name", "path"})
            if (const std::string& given = from[key].text(); !given.empty())
                region = &given;
        const auto found = std::find(m_regions.begin(), m_regions.end(), *region);
        if (found == m_regions.end())
            fail("unknown region ", *region);

        Data::Attachment attachment{static_cast<int>(found - m_regions.begin()), tint(from["color"]), {}, {}};
        if (isMesh)
            readMesh(from, name, attachment);
        else
            placeRegion(from, attachment);
        // The corners of a rectangle come from no list, so they are counted here. For a mesh they
        // count in addition to its lists of numbers.
        count(attachment.corners.size());
        skin.insert_or_assign(place, std::move(attachment));
    }

    // Places the whole region on a rectangle, whose centre and rotation the attachment gives.
    static void placeRegion(const Value& from, Data::Attachment& attachment) {
        const double radians = toRadians(number(from, "rotation"));
        const Transform placement = Transform::compose(number(from, "x"), number(from, "y"), radians,
                                                       number(from, "scaleX", 1), number(from, "scaleY", 1), 1);
        const double width = number(from, "width");
        const double height = number(from, "height");
        // The y axis points up here, while v grows downwards, hence the opposite signs. With a
        // width of 100 and a height of 40, the corner u = 0, v = 0 lies at (-50, 20) and u = 1, v
        // = 1 at (50, -20), before the placement is applied.
        for (const auto& [u, v] : {std::pair(0.f, 0.f), {1.f, 0.f}, {0.f, 1.f}, {1.f, 1.f}}) {
            const Point corner = placement.transformPoint({(u - 0.5) * width, (0.5 - v) * height});
            attachment.corners.push_back({static_cast<float>(corner.x), static_cast<float>(corner.y), u, v});
        }
        // Both triangles share the diagonal from corner 1 to corner 2 and turn in the same
        // direction.
        attachment.triangles = {0, 1, 2, 1, 3, 2};
    }

    void readMesh(const Value& from, const std::string& name, Data::Attachment& attachment) {
        const Value::Numbers places = numbers(from["vertices"]);
        const Value::Numbers parts = numbers(from["uvs"]);
        // Both lists hold pairs, one pair for each corner, so their lengths must be equal and
        // even. At most 65,535 corners are allowed, so that each index fits in 16 bits.
        if (places.size() != parts.size() || places.size() % 2 != 0 || places.size() > 2 * 0xFFFF)
            fail("the corners of mesh ", name, " don't fit its picture");
        for (std::size_t i = 0; i < places.size(); i += 2)
            attachment.corners.push_back({static_cast<float>(places[i]), static_cast<float>(places[i + 1]),
                                          static_cast<float>(parts[i]), static_cast<float>(parts[i + 1])});
        for (const double corner : numbers(from["triangles"])) {
            // The range is checked before the cast, which would not keep a value outside 16 bits.
            // A fraction is cut off, so 2.7 means corner 2.
            if (corner < 0 || corner >= static_cast<double>(attachment.corners.size()))
                fail("a triangle of mesh ", name, " lacks a corner");
            attachment.triangles.push_back(static_cast<std::uint16_t>(corner));
        }
        if (attachment.triangles.size() % 3 != 0)
            fail("mesh ", name, " ends within a triangle");
    }

    void readAnimation(const Value& from, Data::Animation& animation) {
        for (const auto& [name, properties] : entries(from["bones"])) {
            const int bone = findBone(name);
            readTimeline(properties["rotate"], Data::Property::ROTATION, bone, animation);
            readTimeline(properties["translate"], Data::Property::POSITION, bone, animation);
            readTimeline(properties["scale"], Data::Property::SCALE, bone, animation);
        }
        for (const auto& [name, properties] : entries(from["slots"])) {
            const int slot = findSlot(name);
            readTimeline(properties["color"], Data::Property::TINT, slot, animation);
            Data::Steps<int> steps;
            for (const Value& key : elements(properties["attachment"])) {
                // Must come before the call of time, which compares the key with the last step and
                // so needs a list that isn't empty.
                beginAtRest(steps, m_data.slots[static_cast<std::size_t>(slot)].attachment);
                steps.emplace_back(time(key, steps, animation), attachmentName(key["name"]));
            }
            if (!steps.empty())
                animation.attachments.emplace_back(slot, std::move(steps));
        }
        // Keys under both spellings go into one list. If both occur, the second group must not
        // begin before the first one ends.
        for (const std::string_view spelling : {"drawOrder", "draworder"})
            for (const Value& key : elements(from[spelling])) {
                beginAtRest(animation.drawOrders, m_data.drawOrder);
                animation.drawOrders.emplace_back(time(key, animation.drawOrders, animation),
                                                  drawOrder(key["offsets"]));
            }
    }

    // Adds a step at time 0, so that before its first key the animation shows the value at rest, also when it repeats.
    template <class T>
    static void beginAtRest(Data::Steps<T>& steps, const T& atRest) {
        if (steps.empty())
            steps.emplace_back(0, atRest);
    }

    // Gives the values that leave the target as it is at rest: a factor of 1 for scale and an
    // offset of 0 for rotation and position. A tint is absolute, so it is taken from the slot.
    Data::Timeline::Values atRest(Data::Property property, int target) const {
        if (property == Data::Property::SCALE)
            return {1, 1};
        if (property != Data::Property::TINT)
            return {};
        const Tint& tint = m_data.slots[static_cast<std::size_t>(target)].tint;
        return {tint.red, tint.green, tint.blue, tint.alpha};
    }

    void readTimeline(const Value& keys, Data::Property property, int target, Data::Animation& animation) {
        if (elements(keys).empty())
            return;
        // The first key holds the rest values from time 0. Its stepped curve keeps them until the
        // first key of the file, instead of blending towards it.
        Data::Timeline timeline{property, target, {{0, atRest(property, target), KeyCurve::stepped()}}};
        // Goes through the list directly, because elements has already counted it above.
        for (const Value& from : keys.list()) {
            const float at = time(from, timeline.keys, animation);
            Data::Timeline::Values values = keyValues(from, property);
            // Each angle is fitted to the one stored before it, so stored angles may leave the
            // range of one turn. After 170, the angle -170 becomes 190, a turn of 20 degrees
            // instead of -340.
            if (property == Data::Property::ROTATION)
                values[0] = nearestTurn(timeline.keys.back().values[0], values[0]);
            timeline.keys.push_back({at, values, curve(from["curve"])});
        }
        animation.timelines.push_back(std::move(timeline));
    }

    // Reads the time of a key. Keys must be in the order of their times. The last key gives the animation's duration.
    template <class Keys>
    static float time(const Value& key, const Keys& before, Data::Animation& animation) {
        const float time = number(key, "time");
        // Equal times are allowed. As each list starts with a key at 0, this also refuses negative
        // times.
        if (time < timeOf(before.back()))
            fail("a key that comes before the last one, at ", time, " s");
        // The duration is the latest key time over all timelines, attachments and draw orders of
        // the animation.
        animation.duration = std::max(animation.duration, key["time"].number());
        return time;
    }

    // The two overloads let time accept both the keys of a timeline and the pairs of a step list.
    static float timeOf(const Data::Timeline::Key& key) { return key.time; }

    template <class T>
    static float timeOf(const std::pair<float, T>& step) {
        return step.first;
    }

    // The values mean the same as in atRest, so a missing number leaves the target at rest: 1 for
    // a scale, 0 for an angle or a shift.
    static Data::Timeline::Values keyValues(const Value& key, Data::Property property) {
        switch (property) {
        case Data::Property::ROTATION:
            return {number(key, "angle")};
        case Data::Property::POSITION:
            return {number(key, "x"), number(key, "y")};
        case Data::Property::SCALE:
            return {number(key, "x", 1), number(key, "y", 1)};
        default:
            const Tint color = tint(key["color"]);
            return {color.red, color.green, color.blue, color.alpha};
        }
    }

    // Returns the angle in the form that is nearest to the previous one, so that bones turn the short way.
    static float nearestTurn(float before, float angle) { return before + std::remainder(angle - before, 360.f); }

    KeyCurve curve(const Value& curve) {
        if (curve.text() == "stepped")
            return KeyCurve::stepped();
        const Value::Numbers points = numbers(curve);
        // A list of any other length is no error and gives the default curve.
        if (points.size() != 4)
            return {};
        const auto at = [&](int i) { return static_cast<float>(points[i]); };
        return KeyCurve::bezier(at(0), at(1), at(2), at(3));
    }

    // Returns the draw order. Some slots are moved up or down from their place at rest. The others fill the remaining
    // places in their old order.
    Data::DrawOrder drawOrder(const Value& offsets) {
        // Moved slots take their places first, then the rest fill the gaps. With four slots and an
        // offset of 2 for slot 0, place 2 is taken by slot 0, and the result is 1, 2, 0, 3.
        constexpr int FREE = -1;
        std::vector<int> places(m_data.slots.size(), FREE);
        std::vector<bool> moved(m_data.slots.size());
        for (const Value& from : elements(offsets)) {
            const int slot = findSlot(from["slot"]);
            // The sum stays a double until its range is checked, so a huge offset can't overflow
            // an integer.
            const double place = slot + std::trunc(number(from, "offset"));
            const bool inside = place >= 0 && place < static_cast<double>(places.size());
            // Also fails if two slots want the same place or if one slot is moved twice. Otherwise
            // the number of free places would differ from the number of unmoved slots.
            if (!inside || places[static_cast<std::size_t>(place)] != FREE || moved[slot])
                fail("a draw order without room for slot ", from["slot"].text());
            places[static_cast<std::size_t>(place)] = slot;
            moved[slot] = true;
        }
        // Each key yields a complete order, even if it moves nothing, so a short key costs as much
        // as there are slots.
        count(places.size());
        std::size_t next = 0;
        Data::DrawOrder order;
        for (const int slot : places) {
            // Skips slots that have a place of their own. There are as many free places as unmoved
            // slots, so next stays within the list.
            while (slot == FREE && moved[next])
                ++next;
            order.push_back(static_cast<std::uint16_t>(slot == FREE ? next++ : slot));
        }
        return order;
    }

    // Only a reference, so the list must outlive the reader.
    const std::vector<std::string>& m_regions;
    bool m_withMeshes;
    std::size_t m_elements = 0;
    // The maps lead from a name to its position in the matching list of m_data.
    Index m_bones;
    Index m_slots;
    Index m_names; // the names of the attachments
    Data m_data;
};

} // namespace

SkeletonData readSkeleton(const Value& tree, const std::vector<std::string>& regions, bool withMeshes) {
    return SkeletonReader(regions, withMeshes).read(tree);
}

} // namespace quintfell
