#include "tools/packer/skeleton_source.h"

#include "core/serialization/amf3.h"
#include "core/serialization/byte_writer.h"
#include "core/text/concat.h"
#include "core/timers/fps.h"
#include "tools/packer/key_track.h"
#include "tools/packer/skins.h"

#include <algorithm>
#include <map>
#include <set>

namespace quintfell {

namespace {

constexpr int SKELETON_SIGNATURE = 685;
constexpr std::string_view NOTHING = "none"; // the word for no picture

Value curve(const Easing& easing) {
    if (easing.isStep)
        return "stepped";
    return Value::List(easing.handles.begin(), easing.handles.end());
}

// The game shows nothing of a figure with a colour that it can't read.
std::string readColor(const SourceNode& node) {
    const std::string color = node.text();
    if (color.size() != 8 || color.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        node.fail("a colour is written RRGGBBAA");
    return color;
}

Value firstFrame(const Value& picture) {
    const Value::List& frames = picture["frames"].list();
    return frames.empty() ? Value() : frames.front();
}

// The lists of keys of each bone or slot, by the kind of change.
using Tracks = std::map<std::string, ValueMap>;

struct Motion {
    Tracks bones;
    Tracks slots;
};

// Repeats the keys until the duration, in seconds, is filled. A single key doesn't need that.
Value::List repeated(const Value::List& keys, double duration) {
    constexpr double HALF_A_FRAME = 0.5 / FPS;
    const double period = keys.back()["time"].number();
    Value::List all;
    for (int round = 0; round == 0 || (keys.size() > 1 && round * period < duration); ++round)
        for (const Value& key : keys) {
            const double time = round * period + key["time"].number();
            if (time > duration + HALF_A_FRAME)
                break;
            if (!all.empty() && time < all.back()["time"].number() + HALF_A_FRAME)
                all.pop_back(); // the last key of a round is also the first key of the next one
            ValueMap later = key.map();
            later.set("time", std::min(time, duration));
            all.emplace_back(std::move(later));
        }
    return all;
}

void addMissing(Tracks& tracks, const Tracks& pose, double duration) {
    for (const auto& [name, kinds] : pose)
        for (const auto& [kind, keys] : kinds)
            if (!tracks[name].contains(kind) && !keys.list().empty())
                tracks[name].set(kind, repeated(keys.list(), duration));
}

Value toValue(const Tracks& tracks) {
    return ValueMap(std::vector<ValueMap::Entry>(tracks.begin(), tracks.end()));
}

// Writes the figure with one of its skins.
class SkeletonSource {
public:
    SkeletonSource(const SourceFile& file, const SourceNode& source, const Skins& skins, const Skins::Skin& skin,
                   const ResourceContext& context)
        : m_file(file), m_skins(skins), m_skin(skin), m_context(context), m_id(skin.figure) {
        source.allowOnly({"bones", "slots", "poses", "animations"});
        for (const auto& [name, node] : source.get("bones").entries())
            readBone(name, node);
        for (const auto& [name, node] : source.get("slots").entries())
            readSlot(name, node);
        for (const auto& [slot, picture] : skin.wears)
            if (!m_slotNames.contains(slot))
                source.get("slots").fail(concat("there is no slot '", slot, "' for what '", skin.name, "' wears"));
        readMotions(source);
    }

    // Prepares the figure to be written under another name and with other animations. These may use the former
    // animations as poses.
    void playPart(const std::string& id, const SourceNode& part) {
        m_id = id;
        m_poses.merge(m_motions);
        m_animations.clear();
        m_players.clear();
        readMotions(part);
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
        record.u8(0); // means that there are no meshes
        m_players.push_back(Resource::record(m_id, record.data));
        return std::move(m_players);
    }

private:
    void readMotions(const SourceNode& source) {
        for (const auto& [name, node] : source.get("poses").entries()) {
            node.allowOnly({"bones", "slots"});
            m_poses[name] = readMotion(node);
        }
        for (const auto& [name, node] : source.get("animations").entries())
            readAnimation(name, node);
    }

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

        const std::vector<std::string> pictures = picturesOf(name, node);
        std::vector<ValueMap::Entry> attachments;
        attachments.reserve(pictures.size());
        for (const std::string& picture : pictures)
            attachments.emplace_back(picture, attachment(picture, node));
        m_attachments.emplace_back(name, ValueMap(std::move(attachments)));
        m_slotNames.insert(name);

        ValueMap slot{{"name", name}, {"bone", bone}};
        const std::string shown = node.text("shown", pictures.empty() ? std::string(NOTHING) : pictures.front());
        if (shown != NOTHING && !hasPicture(name, shown))
            node.get("shown").fail(concat("slot '", name, "' has no picture '", shown, "'"));
        if (shown != NOTHING)
            slot.set("attachment", shown);
        if (const SourceNode color = node.get("color"); color.exists())
            slot.set("color", readColor(color));
        if (node.get("blend").exists())
            slot.set("blend", node.text("blend", ""));
        m_slots.push_back(std::move(slot));
    }

    std::vector<std::string> picturesOf(const std::string& slot, const SourceNode& node) const {
        if (m_skins.isWornIn(slot))
            return m_skin.wears.contains(slot) ? std::vector{m_skin.wears.at(slot)} : std::vector<std::string>();
        std::vector<std::string> pictures;
        for (const SourceNode& picture : node.get("pictures").elements())
            pictures.push_back(picture.text());
        return pictures.empty() ? std::vector{slot} : pictures;
    }

    // Returns the attachment for a picture. The picture's place around its joint is the one in the drawing. In the
    // skeleton the y axis points up.
    Value attachment(const std::string& picture, const SourceNode& node) {
        const auto frameOf = [&](const std::string& name) {
            return firstFrame(m_context.describePicture(concat(m_file.id, "_", name)));
        };
        const std::string colored = concat(m_skin.name, "_", picture);
        const std::string& region = frameOf(colored).isNone() ? picture : colored;
        Value frame = frameOf(region);
        if (frame.isNone()) {
            frame = firstFrame(m_context.describePicture(picture));
            if (frame.isNone())
                node.fail(concat("there is no drawing '", picture, "' in the figure's folder, nor such a picture"));
            // Gives the picture a second name in the figure's folder, because the game only looks there.
            m_players.push_back(Resource::described(concat(m_file.id, "_", picture), ValueMap{{"atlas", picture}}));
        }
        if (std::find(m_pictures.begin(), m_pictures.end(), region) == m_pictures.end())
            m_pictures.push_back(region);
        const double width = frame["boundWidth"].number();
        const double height = frame["boundHeight"].number();
        return ValueMap{{"path", region},
                        {"x", frame["boundX"].number() + width / 2},
                        {"y", -(frame["boundY"].number() + height / 2)},
                        {"width", width},
                        {"height", height}};
    }

    void readAnimation(const std::string& name, const SourceNode& node) {
        node.allowOnly({"bones", "slots", "poses", "length"});
        m_lastFrame = node.number("length", 0);
        Motion motion = readMotion(node);
        const double duration = m_lastFrame / FPS;
        for (const SourceNode& wanted : node.get("poses").elements()) {
            const auto pose = m_poses.find(wanted.text());
            if (pose == m_poses.end())
                wanted.fail(concat("there is no pose '", wanted.text(), "'"));
            addMissing(motion.bones, pose->second.bones, duration);
            addMissing(motion.slots, pose->second.slots, duration);
        }
        if (node.get("length").exists())
            restUntil(duration, motion.bones[m_bones.at(0)["name"].text()]);
        m_motions[name] = motion;
        m_animations.emplace_back(name, ValueMap{{"bones", toValue(motion.bones)}, {"slots", toValue(motion.slots)}});
        m_players.push_back(Resource::described(
            concat(m_id, "_", name), ValueMap{{"skeleton", m_id}, {"animation", name}, {"duration", duration}}));
    }

    // Lets a bone rest until then, because the last key gives the animation its length.
    static void restUntil(double duration, ValueMap& tracks) {
        const Value* turns = tracks.find("rotate");
        Value::List keys = turns ? turns->list() : Value::List();
        if (!keys.empty() && keys.back()["time"].number() >= duration)
            return;
        ValueMap last = keys.empty() ? ValueMap{{"angle", 0}} : keys.back().map();
        last.set("time", duration);
        keys.push_back(std::move(last));
        tracks.set("rotate", std::move(keys));
    }

    Motion readMotion(const SourceNode& node) {
        Motion motion;
        for (const auto& [bone, tracks] : node.get("bones").entries()) {
            if (!m_boneNames.contains(bone))
                tracks.fail(concat("there is no bone '", bone, "'"));
            motion.bones[bone] = boneTracks(tracks);
        }
        for (const auto& [slot, tracks] : node.get("slots").entries()) {
            if (!m_slotNames.contains(slot))
                tracks.fail(concat("there is no slot '", slot, "'"));
            motion.slots[slot] = slotTracks(slot, tracks);
        }
        return motion;
    }

    ValueMap boneTracks(const SourceNode& node) {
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

    ValueMap slotTracks(const std::string& slot, const SourceNode& node) {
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
            tracks.set("color", words(color, "color", readColor));
        return tracks;
    }

    Value words(const SourceNode& node, const char* name, auto read) {
        Value::List keys;
        std::optional<double> frame;
        for (const SourceNode& element : node.elements()) {
            const std::vector<SourceNode> pair = element.elements();
            if (pair.size() != 2)
                element.fail("a key is a frame and a word");
            frame = readFrame(pair[0], frame);
            keys.push_back(ValueMap{{"time", time(*frame)}, {name, read(pair[1])}});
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
    const Skins& m_skins;
    const Skins::Skin& m_skin;
    const ResourceContext& m_context;
    std::string m_id;
    std::map<std::string, Motion> m_poses;
    std::map<std::string, Motion> m_motions; // the keys are names of animations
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

std::vector<Resource> readPart(const SourceFile& file, const SourceNode& part, const ResourceContext& context) {
    part.allowOnly({"figure", "skin", "poses", "animations"});
    const SourceFile* figure = context.tree.find(part.text("figure", ""), ".skeleton.yaml");
    if (!figure)
        part.get("figure").fail("there is no such figure");
    const Skins skins(context.tree, figure->id);
    const auto skin = std::ranges::find(skins.all(), part.text("skin", skins.all().front().name), &Skins::Skin::name);
    if (skin == skins.all().end())
        part.get("skin").fail("the figure has no such skin");
    SkeletonSource source(*figure, SourceNode::parse(figure->path, figure->data), skins, *skin, context);
    source.playPart(file.id, part);
    return source.resources();
}

} // namespace

std::vector<Resource> readSkeleton(const SourceFile& file, const ResourceContext& context) {
    const SourceNode source = SourceNode::parse(file.path, file.data);
    if (source.get("figure").exists())
        return readPart(file, source, context);
    const Skins skins(context.tree, file.id);
    std::vector<Resource> resources;
    for (const Skins::Skin& skin : skins.all())
        for (Resource& resource : SkeletonSource(file, source, skins, skin, context).resources())
            resources.push_back(std::move(resource));
    return resources;
}

} // namespace quintfell
