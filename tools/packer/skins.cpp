#include "tools/packer/skins.h"

#include "core/text/concat.h"
#include "tools/packer/source_node.h"

#include <algorithm>

namespace quintfell {

Skins::Skins(const ContentTree& tree, const std::string& figure) {
    if (const SourceFile* file = tree.find(figure, ".skins.yaml"))
        for (const auto& [name, node] : SourceNode::parse(file->path, file->data).entries()) {
            node.allowOnly({"colors", "wears"});
            Skin skin{name, m_skins.empty() ? figure : concat(figure, "_", name), {}, {}};
            for (const auto& [part, color] : node.get("colors").entries()) {
                if (color.text().size() != 6 || color.text().find_first_not_of("0123456789abcdef") != std::string::npos)
                    color.fail("a colour of a skin is written rrggbb");
                const auto uses = [&](const SourceFile& drawing) {
                    return drawing.folder == figure && drawing.data.find(part) != std::string::npos;
                };
                if (std::ranges::none_of(tree.files(), uses))
                    color.fail(concat("no drawing of this figure has the class '", part, "'"));
                skin.colors[part] = concat("#", color.text());
                m_blank[part] = "none";
            }
            for (const auto& [slot, picture] : node.get("wears").entries())
                skin.wears[slot] = picture.text();
            m_skins.push_back(std::move(skin));
        }
    if (m_skins.empty())
        m_skins.push_back({"", figure, {}, {}});
}

bool Skins::isWornIn(const std::string& slot) const {
    return std::ranges::any_of(m_skins, [&](const Skin& skin) { return skin.wears.contains(slot); });
}

// Returns whether the drawing uses a class with a colour of the skins. The name of a class is between quotes or spaces,
// or follows "pen-".
bool Skins::colors(std::string_view drawing) const {
    for (const auto& [part, color] : m_blank)
        for (const char* before : {"\"", "'", " ", "pen-"})
            for (const char* after : {"\"", "'", " "})
                if (drawing.find(concat(before, part, after)) != std::string_view::npos)
                    return true;
    return false;
}

// Returns whether the skin shows the picture. A picture that no skin wears belongs to all of them.
bool Skins::shows(const Skin& skin, std::string_view picture) const {
    const auto wearsIt = [&](const Skin& wearer) {
        return std::ranges::any_of(wearer.wears, [&](const auto& worn) { return worn.second == picture; });
    };
    return wearsIt(skin) || std::ranges::none_of(m_skins, wearsIt);
}

std::string Skins::styleSheet(const Skin& skin) const {
    std::map<std::string, std::string> palette = skin.colors;
    palette.insert(m_blank.begin(), m_blank.end());
    std::string sheet;
    for (const auto& [part, color] : palette)
        sheet += concat(".", part, " { fill: ", color, " } .pen-", part, " { stroke: ", color, " }\n");
    return sheet;
}

std::vector<PagePicture> Skins::draw(const SourceFile& file, const Value& description, const DrawingStyles& styles,
                                     double scale) const {
    std::vector<PagePicture> pictures = readPictures(file, description, styles, scale);
    if (!colors(file.data))
        return pictures;
    pictures.erase(pictures.begin());
    const std::string name = file.id.substr(file.folder.size() + 1);
    for (const Skin& skin : m_skins) {
        if (!shows(skin, name))
            continue;
        const DrawingStyles colored{styles.normal + styleSheet(skin), styles.outlines};
        pictures.push_back(readPictures(file, description, colored, scale).front());
        pictures.back().id = concat(file.folder, "_", skin.name, "_", name);
    }
    return pictures;
}

} // namespace quintfell
