#include "tools/packer/descriptions.h"

#include "core/text/concat.h"

#include <cctype>
#include <cstdio>
#include <set>
#include <sstream>

namespace quintfell {

Descriptions::Descriptions(const ContentTree& tree, std::string_view styleSheet) : m_pieces(tree) {
    std::istringstream lines{std::string(styleSheet)};
    for (std::string line; std::getline(lines, line);) {
        char name[64];
        unsigned int color = 0;
        if (std::sscanf(line.c_str(), ".%63s { fill: #%6x", name, &color) == 2)
            m_colors[name] = color;
    }
}

Value Descriptions::read(const SourceFile& file) {
    Description description = m_pieces.expand(Description::read(file));
    finish(description, "", file.id);
    return description.value();
}

// The elements of a list are treated as if they had the list's key.
void Descriptions::finish(Description& description, const std::string& key, const std::string& id) {
    for (Description& item : description.items)
        finish(item, description.isMap() ? item.key : key, id);

    const std::string& word = description.scalar.text();
    if (word.empty() || word.starts_with('^'))
        return;
    if (key == "color" || key.ends_with("Color")) {
        const auto found = m_colors.find(word);
        if (found == m_colors.end())
            description.fail(concat("styles.css has no colour '", word, "'"));
        description.scalar = found->second;
    } else if (!description.isQuoted && namesResource(description, key)) {
        m_mentions.push_back({id, description});
    }
}

// Returns whether the word is the id of a resource. Descriptions have no schema, so its key or its form decides.
bool Descriptions::namesResource(const Description& word, const std::string& key) const {
    static const std::set<std::string_view> ALWAYS{"res", "templateRes", "resource", "composite"};
    static const std::set<std::string_view> NEVER{"group", "signal", "parameter", "action", "tag", "slot"};
    const std::string& text = word.scalar.text();
    const bool looksLikeOne = std::islower(static_cast<unsigned char>(text.front())) &&
                              text.find('_') != std::string::npos && text.find_first_of("/ ") == std::string::npos;
    return ALWAYS.contains(key) || (looksLikeOne && !NEVER.contains(key));
}

} // namespace quintfell
