#include "tools/packer/content_tree.h"

#include "core/serialization/yaml.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/page_picture.h"
#include "tools/packer/source_node.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace quintfell {

static constexpr std::string_view DESCRIPTIONS = "_.yaml";

static std::string joinedId(const std::string& folder, const std::string& name) {
    return folder.empty() ? name : concat(folder, "_", name);
}

SourceFile SourceFile::read(const std::filesystem::path& root, const std::filesystem::path& file) {
    const std::filesystem::path place = file.lexically_relative(root).parent_path();
    int unnamed = !place.empty() && *place.begin() == "themes" ? 2 : 0;
    std::string folder;
    for (const auto& part : place)
        if (unnamed-- <= 0)
            folder = joinedId(folder, part.string());
    const std::string name = file.filename().string();
    const std::size_t dot = name.find('.');
    std::ifstream in(file, std::ios::binary);
    if (!in)
        throw ContentFault(file.string(), 0, "can't be read");
    return {file.string(),
            folder,
            joinedId(folder, name.substr(0, dot)),
            dot == std::string::npos ? "" : name.substr(dot),
            {std::istreambuf_iterator(in), {}}};
}

ContentTree::ContentTree(const std::filesystem::path& root) {
    std::vector<SourceFile> descriptions;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
        const bool isHidden = entry.path().filename().string().starts_with('.');
        if (!entry.is_regular_file() || isHidden || entry.path().parent_path() == root)
            continue;
        auto& files = entry.path().filename() == DESCRIPTIONS ? descriptions : m_files;
        files.push_back(SourceFile::read(root, entry.path()));
    }
    std::sort(m_files.begin(), m_files.end(),
              [](const SourceFile& left, const SourceFile& right) { return left.path < right.path; });

    std::map<std::string_view, const SourceFile*> pictures;
    for (const SourceFile& file : m_files) {
        if (!isPicture(file))
            continue;
        const auto [first, isNew] = pictures.emplace(file.id, &file);
        if (!isNew)
            throw ContentFault(file.path, 0, concat("'", file.id, "' is already drawn in ", first->second->path));
    }
    for (const SourceFile& file : descriptions)
        readDescriptions(file);
}

void ContentTree::readDescriptions(const SourceFile& file) {
    const auto entries = SourceNode::parse(file.path, file.data).entries();
    const Value descriptions = readYaml(file.data);
    for (const auto& [name, node] : entries) {
        const std::string id = joinedId(file.folder, name);
        if (std::ranges::find(m_files, id, &SourceFile::id) == m_files.end())
            node.fail(concat("there is no file '", name, "' that this could be about"));
        node.allowOnly({"kind", "letters", "sizes", "slices",
                        // The keys that the game reads, for pictures, panels, animations and sounds.
                        "alpha", "color", "distortion", "distortionLayer", "dx", "dy", "rotation", "scale", "scaleX",
                        "scaleY", "useBlendModeAdd", "useBlendModeMult", "adjustment", "footer", "header", "horizontal",
                        "horizontalFlip", "vertical", "verticalFlip", "cyclic", "maxChannels", "minRelaxTime",
                        "randomizeStart"});
        for (const auto& [side, width] : node.get("slices").entries())
            width.number();
        node.get("slices").allowOnly({"left", "top", "right", "bottom"});
        if (const SourceNode color = node.get("color"); color.exists() && !descriptions[name]["color"].isNumber())
            color.fail("a colour is written 0xrrggbb here");
        if (const SourceNode letters = node.get("letters"); letters.exists() && !letters.isQuoted())
            letters.fail("letters stand in quotes");
        m_descriptions[id] = descriptions[name];
    }
}

const SourceFile* ContentTree::find(std::string_view id, std::string_view ending) const {
    const auto found = std::find_if(m_files.begin(), m_files.end(),
                                    [&](const SourceFile& file) { return file.id == id && file.ending == ending; });
    return found == m_files.end() ? nullptr : &*found;
}

Value ContentTree::description(const SourceFile& file) const {
    const auto found = m_descriptions.find(file.id);
    return found == m_descriptions.end() || !found->second.isMap() ? ValueMap() : found->second;
}

} // namespace quintfell
