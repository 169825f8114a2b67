#include "tools/packer/pack_settings.h"

#include "tools/packer/content_fault.h"
#include "tools/packer/source_node.h"

#include <algorithm>

namespace quintfell {

bool PackSettings::canHold(std::string_view id, Content content) const {
    const bool isRightKind = content == Content::PICTURE     ? format != "amf"
                             : content == Content::ANIMATION ? !hasPages()
                                                             : !hasPages() && format != "amf";
    const auto begins = [&](const std::string& beginning) { return id.starts_with(beginning); };
    return isRightKind && (holds.empty() || std::any_of(holds.begin(), holds.end(), begins));
}

static std::vector<std::string> texts(const SourceNode& list) {
    std::vector<std::string> texts;
    for (const SourceNode& element : list.elements())
        texts.push_back(element.text());
    return texts;
}

PackPlan::PackPlan(const SourceFile& file) : m_path(file.path) {
    for (const SourceNode& node : SourceNode::parse(file.path, file.data).elements()) {
        node.allowOnly({"name", "format", "holds", "scale", "preload", "autoDisposed", "unload", "tags", "inside"});
        if (const std::string name = node.text("name", "");
            name.empty() || std::ranges::count(m_packs, name, &PackSettings::name))
            node.fail("each pack has a name of its own");
        m_packs.push_back({node.text("name", ""), node.text("format", ""), texts(node.get("holds")),
                           node.number("scale", 1), node.flag("preload", false), node.flag("autoDisposed", false),
                           node.text("unload", "deny"), texts(node.get("tags")), node.text("inside", "")});
        const std::string& format = m_packs.back().format;
        if (!m_packs.back().hasPages() && format != "swf" && format != "amf" && format != "as")
            node.fail(concat("unknown format '", format, "'"));
        const std::string& inside = m_packs.back().inside;
        const auto carriesIt = [&](const PackSettings& pack) { return pack.name == inside && pack.format == "as"; };
        if (!inside.empty() && (format != "atlas" || std::ranges::none_of(m_packs, carriesIt)))
            node.fail("only an atlas can lie inside another pack, and only in an earlier one of the format 'as'");
    }
}

const PackSettings& PackPlan::packFor(const std::string& path, std::string_view id,
                                      PackSettings::Content content) const {
    for (const PackSettings& pack : m_packs)
        if (pack.canHold(id, content))
            return pack;
    throw ContentFault(path, 0, "no pack of packs.yaml can hold it");
}

} // namespace quintfell
