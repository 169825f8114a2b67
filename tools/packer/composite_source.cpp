#include "tools/packer/composite_source.h"

#include "core/math/numbers.h"
#include "core/math/transform.h"
#include "core/serialization/amf3.h"
#include "core/serialization/byte_writer.h"
#include "core/text/concat.h"
#include "tools/packer/drawing.h"
#include "tools/packer/key_track.h"

#include <algorithm>
#include <iterator>
#include <span>

namespace quintfell {

namespace {

constexpr int COMPOSITE_SIGNATURE = 429;

// The placement of a part or a group of parts in each frame.
class Placement {
public:
    explicit Placement(const SourceNode& node)
        : m_x(track(node, "x", 0)),
          m_y(track(node, "y", 0)),
          m_scale(track(node, "scale", 1)),
          m_scaleX(track(node, "scaleX", 1)),
          m_scaleY(track(node, "scaleY", 1)),
          m_rotation(track(node, "rotation", 0)),
          m_alpha(track(node, "alpha", 1)),
          m_delay(node.number("delay", 0)),
          m_from(node.number("from", 0)),
          m_to(node.number("to", 1e9)) {}

    // Returns the placement in a frame. It is fully transparent while the part is hidden. In a cyclic animation, a
    // delayed part first shows the end of its previous cycle.
    Transform at(int frameOfAll, int cycle) const {
        const double frame = frameOfAll - m_delay + (cycle > 0 && frameOfAll < m_delay ? cycle : 0);
        const double alpha = frame < m_from || frame >= m_to ? 0 : m_alpha.at(frame);
        const double scale = m_scale.at(frame);
        return Transform::compose(m_x.at(frame), m_y.at(frame), toRadians(m_rotation.at(frame)),
                                  scale * m_scaleX.at(frame), scale * m_scaleY.at(frame), alpha);
    }

private:
    static KeyTrack track(const SourceNode& node, const std::string& key, double otherwise) {
        const SourceNode found = node.get(key);
        return found.exists() ? KeyTrack(found, 1) : KeyTrack(otherwise);
    }

    KeyTrack m_x;
    KeyTrack m_y;
    KeyTrack m_scale;
    KeyTrack m_scaleX;
    KeyTrack m_scaleY;
    KeyTrack m_rotation;
    KeyTrack m_alpha;
    double m_delay;
    double m_from;
    double m_to;
};

// A part of the animation. It shows a picture, or is a slot for other content.
struct Part {
    std::string name;
    std::vector<Placement> placements; // its own placement and those of the groups around it
};

class PartReader {
public:
    PartReader(const ResourceContext& context, std::vector<Resource>& aliases)
        : m_context(context), m_aliases(aliases) {}

    // `slots` is the beginning of the slots' names.
    void read(const SourceNode& list, const std::vector<Placement>& around, const std::string& slots) {
        for (const SourceNode& node : list.elements()) {
            node.allowOnly({"picture", "slot", "tags", "parts", "slots", "x", "y", "scale", "scaleX", "scaleY",
                            "rotation", "alpha", "delay", "from", "to"});
            std::vector<Placement> placements{Placement(node)};
            placements.insert(placements.end(), around.begin(), around.end());
            if (const SourceNode grouped = node.get("parts"); grouped.exists()) {
                for (const char* own : {"picture", "slot", "tags"})
                    if (const SourceNode unseen = node.get(own); unseen.exists())
                        unseen.fail(concat("a group of parts has no ", own, " of its own"));
                read(grouped, placements, concat(slots, node.text("slots", "")));
            } else {
                m_parts.push_back({readName(node, slots), std::move(placements)});
            }
        }
    }

    const std::vector<Part>& parts() const { return m_parts; }

private:
    // Reads the part's name including its tags, because the game finds a part by the whole name.
    std::string readName(const SourceNode& node, const std::string& slots) {
        const std::string picture = node.text("picture", "");
        const SourceFile* drawing = m_context.tree.find(picture, ".svg");
        const bool isClipOfTheGame = drawing && isClip(m_context.tree.description(*drawing));
        if (!picture.empty() && !isClipOfTheGame && !m_context.describePicture(picture)["frames"].isList())
            node.get("picture").fail(concat("there is no picture '", picture, "'"));
        std::string name = node.get("slot").exists() ? concat("$slot$", slots, node.text("slot", "")) : picture;
        for (const SourceNode& tag : node.get("tags").elements())
            name = concat(name, "$", tag.text());
        if (!picture.empty() && name != picture)
            m_aliases.push_back(Resource::described(name, ValueMap{{"atlas", picture}}));
        return name;
    }

    const ResourceContext& m_context;
    std::vector<Resource>& m_aliases;
    std::vector<Part> m_parts;
};

// Appends the placement of a part in a frame, or a single 0 if it is hidden.
void place(const Part& part, int frame, int cycle, Value::Numbers& placements) {
    Transform transform = part.placements.front().at(frame, cycle);
    for (const Placement& group : std::span(part.placements).subspan(1))
        transform = transform.combine(group.at(frame, cycle));
    if (transform.alpha() <= 0) {
        placements.push_back(0);
        return;
    }
    const Matrix& matrix = transform.matrix();
    placements.insert(placements.end(),
                      {transform.alpha(), matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty});
}

std::vector<Resource> readAnimation(const std::string& id, const SourceNode& source, Value description,
                                    const ResourceContext& context) {
    source.allowOnly({"length", "cyclic", "parts"});
    const int length = static_cast<int>(source.number("length", 0));
    if (length < 1 || length > 10'000)
        source.fail("the animation needs a length from 1 to 10000 frames");

    std::vector<Resource> resources;
    PartReader reader(context, resources);
    reader.read(source.get("parts"), {}, "");

    const bool isCyclic = source.flag("cyclic", true);
    Value::Numbers placements;
    std::vector<std::int32_t> rows;
    for (int frame = 0; frame < length; ++frame) {
        rows.push_back(static_cast<std::int32_t>(placements.size()));
        for (const Part& part : reader.parts())
            place(part, frame, isCyclic ? length : 0, placements);
    }

    ByteWriter record;
    record.i32(COMPOSITE_SIGNATURE);
    record.i32(static_cast<std::size_t>(length));
    record.u8(isCyclic);
    record.i32(reader.parts().size());
    for (const Part& part : reader.parts())
        record.shortText(part.name);
    writeAmf3(placements, record.data);
    writeAmf3Integers(rows, record.data);
    resources.push_back(Resource::record(id, record.data));
    resources.back().description = std::move(description);
    return resources;
}

} // namespace

std::vector<Resource> readComposite(const SourceFile& file, const ResourceContext& context) {
    return readAnimation(file.id, SourceNode::parse(file.path, file.data), context.tree.description(file), context);
}

std::vector<Resource> readComposites(const SourceFile& file, const ResourceContext& context) {
    std::vector<Resource> resources;
    for (const auto& [name, source] : SourceNode::parse(file.path, file.data).entries())
        std::ranges::move(readAnimation(concat(file.id, "_", name), source, ValueMap(), context),
                          std::back_inserter(resources));
    return resources;
}

} // namespace quintfell
