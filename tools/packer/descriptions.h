#pragma once

#include "tools/packer/pieces.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace quintfell {

// Reads the windows and configurations. It expands their pieces and converts the names of colours to numbers. It also
// collects all names of resources, so that a wrong one stops the build instead of leaving a gap in a window.
class Descriptions {
public:
    // A word that counts as the id of a resource, and the resource that contains it.
    struct Mention {
        std::string by;
        Description word;
    };

    // The names of the colours are the classes with a fill in the style sheet.
    Descriptions(const ContentTree& tree, std::string_view styleSheet);

    Value read(const SourceFile& file);

    // Returns the description with all pieces expanded, but without further changes.
    Description expand(const SourceFile& file) const { return m_pieces.expand(Description::read(file)); }

    // Adds the name of a resource that another kind of source mentions.
    void mention(const SourceFile& by, const std::string& id, int line) {
        m_mentions.push_back({by.id, {.scalar = id, .file = by.path, .line = line}});
    }
    const std::vector<Mention>& mentions() const { return m_mentions; }

private:
    void finish(Description& description, const std::string& key, const std::string& id);
    bool namesResource(const Description& word, const std::string& key) const;

    Pieces m_pieces;
    std::map<std::string, std::uint32_t> m_colors;
    std::vector<Mention> m_mentions;
};

} // namespace quintfell
