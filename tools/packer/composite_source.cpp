#include "tools/packer/composite_source.h"

#include "core/math/numbers.h"
#include "core/math/transform.h"
#include "core/serialization/amf3.h"
#include "core/serialization/byte_writer.h"
#include "core/text/concat.h"
#include "tools/packer/key_track.h"

namespace quintfell {

namespace {

constexpr int COMPOSITE_SIGNATURE = 429;

// One cut-out. It shows a picture or, as a slot, whatever the program puts there.
class Part {
public:
    Part(const SourceNode& node, const ResourceContext& context, std::vector<Resource>& aliases)
        : m_x(track(node, "x", 0)),
          m_y(track(node, "y", 0)),
          m_scale(track(node, "scale", 1)),
          m_scaleX(track(node, "scaleX", 1)),
          m_scaleY(track(node, "scaleY", 1)),
          m_rotation(track(node, "rotation", 0)),
          m_alpha(track(node, "alpha", 1)),
          m_delay(node.number("delay", 0)),
          m_from(node.number("from", 0)),
          m_to(node.number("to", 1e9)) {
        node.allowOnly({"picture", "slot", "tags", "x", "y", "scale", "scaleX", "scaleY", "rotation", "alpha", "delay",
                        "from", "to"});
        const std::string picture = node.text("picture", "");
        if (!picture.empty() && context.describePicture(picture).isNone())
            node.get("picture").fail(concat("there is no picture '", picture, "'"));
        m_name = picture;
        if (node.get("slot").exists())
            m_name = concat("$slot$", node.text("slot", ""));
        for (const SourceNode& tag : node.get("tags").elements())
            m_name = concat(m_name, "$", tag.text());

        // The game looks a part up by its whole name, tags included.
        if (!picture.empty() && m_name != picture)
            aliases.push_back(Resource::described(m_name, ValueMap{{"atlas", picture}}));
    }

    const std::string& name() const { return m_name; }

    // Nothing while the part is hidden. A delayed part of a cycle goes on from its end.
    void place(int frameOfAll, int cycle, Value::Numbers& placements) const {
        const double frame = frameOfAll - m_delay + (cycle > 0 && frameOfAll < m_delay ? cycle : 0);
        const double alpha = m_alpha.at(frame);
        if (frame < m_from || frame >= m_to || alpha <= 0) {
            placements.push_back(0);
            return;
        }
        const double scale = m_scale.at(frame);
        const Matrix matrix = Transform::compose(m_x.at(frame), m_y.at(frame), toRadians(m_rotation.at(frame)),
                                                 scale * m_scaleX.at(frame), scale * m_scaleY.at(frame), alpha)
                                  .matrix();
        placements.insert(placements.end(), {alpha, matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty});
    }

private:
    static KeyTrack track(const SourceNode& node, const std::string& key, double otherwise) {
        const SourceNode found = node.get(key);
        return found.exists() ? KeyTrack(found, 1) : KeyTrack(otherwise);
    }

    std::string m_name;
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

} // namespace

std::vector<Resource> readComposite(const SourceFile& file, const ResourceContext& context) {
    const SourceNode source = SourceNode::parse(file.path, file.data);
    source.allowOnly({"length", "cyclic", "parts"});
    const int length = static_cast<int>(source.number("length", 0));
    if (length < 1 || length > 10'000)
        source.fail("the animation needs a length from 1 to 10000 frames");

    std::vector<Resource> resources;
    std::vector<Part> parts;
    for (const SourceNode& part : source.get("parts").elements())
        parts.emplace_back(part, context, resources);

    const bool isCyclic = source.flag("cyclic", true);
    Value::Numbers placements;
    std::vector<std::int32_t> rows;
    for (int frame = 0; frame < length; ++frame) {
        rows.push_back(static_cast<std::int32_t>(placements.size()));
        for (const Part& part : parts)
            part.place(frame, isCyclic ? length : 0, placements);
    }

    ByteWriter record;
    record.i32(COMPOSITE_SIGNATURE);
    record.i32(static_cast<std::size_t>(length));
    record.u8(isCyclic);
    record.i32(parts.size());
    for (const Part& part : parts)
        record.shortText(part.name());
    writeAmf3(placements, record.data);
    writeAmf3Integers(rows, record.data);
    resources.push_back(Resource::record(file.id, record.data));
    resources.back().description = context.tree.description(file);
    return resources;
}

} // namespace quintfell
