#include "tools/packer/skeleton_source.h"

#include "core/serialization/amf3.h"
#include "core/serialization/byte_writer.h"
#include "core/text/concat.h"
#include "core/timers/fps.h"
#include "tools/packer/key_track.h"

#include <algorithm>
#include <set>

namespace quintfell {

namespace {

constexpr int SKELETON_SIGNATURE = 685;
constexpr std::string_view NOTHING = "none"; // in place of a picture

Value curve(const Easing& easing) {
    if (easing.isStep)
        return "stepped";
    return Value::List(easing.handles.begin(), easing.handles.end());
}

Value firstFrame(const Value& picture) {
    const Value::List& frames = picture["frames"].list();
    return frames.empty() ? Value() : frames.front();
}

class SkeletonSource {
public:
    SkeletonSource(const SourceFile& file, const ResourceContext& context) : m_file(file), m_context(context) {
        const SourceNode source = SourceNode::parse(file.path, file.data);
        source.allowOnly({"bones", "slots", "animations"});
        for (const auto& [name, node] : source.get("bones").entries())
            readBone(name, node);
        for (const auto& [name, node] : source.get("slots").entries())
            readSlot(name, node);
        for (const auto& [name, node] : source.get("animations").entries())
            readAnimation(name, node);
    }

    std::vector<Resource> resources() {
        ByteWriter record;
        record.i32(SKELETON_SIGNATURE);
        record.shortText(m_file.id);
        writeAmf3(ValueMap{{"bones", std::move(m_bones)},
                           {"slots", std::move(m_slots)},
                           {"skins", ValueMap{{"default", ValueMap(std::move(m_attachments))}}},
                           {"animations", ValueMap(std::move(m_animations))}},
                  record.data);
        record.i32(m_pictures.size());
        for (const std::string& picture : m_pictures)
            record.shortText(picture);
        record.u8(0); // no meshes
        m_players.push_back(Resource::record(m_file.id, record.data));
        return std::move(m_players);
    }

private:
    void readBone(const std::string& name, const SourceNode& node) {
        node.allowOnly({"parent", "x", "y", "rotation"});
        ValueMap bone{{"name", name},
                      {"x", node.number("x", 0)},
                      {"y", node.number("y", 0)},
                      {"rotation", node.number("rotation", 0)}};
        const std::string parent = node.text("parent", "");
        if (!parent.empty() && !m_boneNames.contains(parent))
            node.fail(concat("bone '", parent, "' must stand before '", name, "', which hangs on it"));
        if (!parent.empty())
            bone.set("parent", parent);
        m_boneNames.insert(name);
        m_bones.push_back(std::move(bone));
    }

    void readSlot(const std::string& name, const SourceNode& node) {
        node.allowOnly({"bone", "pictures", "shown", "color", "blend"});
        const std::string bone = node.text("bone", name);
        if (!m_boneNames.contains(bone))
            node.fail(concat("there is no bone '", bone, "'"));

        std::vector<std::string> pictures;
        for (const SourceNode& picture : node.get("pictures").elements())
            pictures.push_back(picture.text());
        if (pictures.empty())
            pictures.push_back(name);
        std::vector<ValueMap::Entry> attachments;
        attachments.reserve(pictures.size());
        for (const std::string& picture : pictures)
            attachments.emplace_back(picture, attachment(picture, node));
        m_attachments.emplace_back(name, ValueMap(std::move(attachments)));
        m_slotNames.insert(name);

        ValueMap slot{{"name", name}, {"bone", bone}};
        const std::string shown = node.text("shown", pictures.front());
        if (shown != NOTHING)
            slot.set("attachment", shown);
        for (const char* key : {"color", "blend"})
            if (node.get(key).exists())
                slot.set(key, node.text(key, ""));
        m_slots.push_back(std::move(slot));
    }

    // A picture lies around its joint as it was drawn; here y points up.
    Value attachment(const std::string& picture, const SourceNode& node) {
        const Value frame = firstFrame(m_context.describePicture(concat(m_file.id, "_", picture)));
        if (frame.isNone())
            node.fail(concat("there is no drawing '", picture, "' in the folder of the figure"));
        if (std::find(m_pictures.begin(), m_pictures.end(), picture) == m_pictures.end())
            m_pictures.push_back(picture);
        const double width = frame["boundWidth"].number();
        const double height = frame["boundHeight"].number();
        return ValueMap{{"x", frame["boundX"].number() + width / 2},
                        {"y", -(frame["boundY"].number() + height / 2)},
                        {"width", width},
                        {"height", height}};
    }

    void readAnimation(const std::string& name, const SourceNode& node) {
        node.allowOnly({"bones", "slots"});
        m_lastFrame = 0;
        std::vector<ValueMap::Entry> bones;
        for (const auto& [bone, tracks] : node.get("bones").entries()) {
            if (!m_boneNames.contains(bone))
                tracks.fail(concat("there is no bone '", bone, "'"));
            bones.emplace_back(bone, boneTracks(tracks));
        }
        std::vector<ValueMap::Entry> slots;
        for (const auto& [slot, tracks] : node.get("slots").entries()) {
            if (!m_slotNames.contains(slot))
                tracks.fail(concat("there is no slot '", slot, "'"));
            slots.emplace_back(slot, slotTracks(slot, tracks));
        }
        m_animations.emplace_back(
            name, ValueMap{{"bones", ValueMap(std::move(bones))}, {"slots", ValueMap(std::move(slots))}});
        m_players.push_back(Resource::described(
            concat(m_file.id, "_", name),
            ValueMap{{"skeleton", m_file.id}, {"animation", name}, {"duration", m_lastFrame / FPS}}));
    }

    Value boneTracks(const SourceNode& node) {
        node.allowOnly({"rotate", "move", "scale"});
        ValueMap tracks;
        if (const SourceNode rotate = node.get("rotate"); rotate.exists())
            tracks.set("rotate", keys(KeyTrack(rotate, 1), {"angle"}));
        if (const SourceNode move = node.get("move"); move.exists())
            tracks.set("translate", keys(KeyTrack(move, 2), {"x", "y"}));
        if (const SourceNode scale = node.get("scale"); scale.exists())
            tracks.set("scale", keys(KeyTrack(scale, 2), {"x", "y"}));
        return tracks;
    }

    Value keys(const KeyTrack& track, const std::vector<const char*>& names) {
        Value::List keys;
        for (const KeyTrack::Key& key : track.keys()) {
            ValueMap entry{{"time", time(key.frame)}, {"curve", curve(key.easing)}};
            for (std::size_t i = 0; i < names.size(); ++i)
                entry.set(names[i], key.values[i]);
            keys.push_back(std::move(entry));
        }
        return keys;
    }

    Value slotTracks(const std::string& slot, const SourceNode& node) {
        node.allowOnly({"picture", "color"});
        ValueMap tracks;
        if (const SourceNode picture = node.get("picture"); picture.exists())
            tracks.set("attachment", words(picture, "name", [&](const SourceNode& word) {
                           const bool isNothing = word.text() == NOTHING;
                           if (!isNothing && !hasPicture(slot, word.text()))
                               word.fail(concat("slot '", slot, "' has no picture '", word.text(), "'"));
                           return isNothing ? Value() : Value(word.text());
                       }));
        if (const SourceNode color = node.get("color"); color.exists())
            tracks.set("color", words(color, "color", [](const SourceNode& word) {
                           if (word.text().size() != 8)
                               word.fail("a colour is written RRGGBBAA");
                           return Value(word.text());
                       }));
        return tracks;
    }

    Value words(const SourceNode& node, const char* name, auto read) {
        Value::List keys;
        for (const SourceNode& element : node.elements()) {
            const std::vector<SourceNode> pair = element.elements();
            if (pair.size() != 2)
                element.fail("a key is a frame and a word");
            keys.push_back(ValueMap{{"time", time(pair[0].number())}, {name, read(pair[1])}});
        }
        return keys;
    }

    bool hasPicture(const std::string& slot, const std::string& picture) const {
        for (const auto& [name, attachments] : m_attachments)
            if (name == slot)
                return attachments.map().contains(picture);
        return false;
    }

    double time(double frame) {
        m_lastFrame = std::max(m_lastFrame, frame);
        return frame / FPS;
    }

    const SourceFile& m_file;
    const ResourceContext& m_context;
    std::set<std::string> m_boneNames;
    std::set<std::string> m_slotNames;
    std::vector<std::string> m_pictures;
    Value::List m_bones;
    Value::List m_slots;
    std::vector<ValueMap::Entry> m_attachments;
    std::vector<ValueMap::Entry> m_animations;
    std::vector<Resource> m_players;
    double m_lastFrame = 0;
};

} // namespace

std::vector<Resource> readSkeleton(const SourceFile& file, const ResourceContext& context) {
    return SkeletonSource(file, context).resources();
}

} // namespace quintfell
