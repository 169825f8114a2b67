#pragma once

#include "tools/packer/pieces.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace quintfell {

// Reads the windows and configurations: writes their pieces out, turns the names of colours into numbers, and notes
// every resource that they name, so that a wrong name stops the build instead of leaving a hole in a window.
class Descriptions {
public:
    // A word that is taken for the id of a resource, and the resource in which it stands.
    struct Mention {
        std::string by;
        Description word;
    };

    // The colours are the classes of the style sheet that have a fill.
    Descriptions(const ContentTree& tree, std::string_view styleSheet);

    Value read(const SourceFile& file);

    // With every piece written out, but still as its author wrote it.
    Description expand(const SourceFile& file) const { return m_pieces.expand(Description::read(file)); }

    const std::vector<Mention>& mentions() const { return m_mentions; }

private:
    void finish(Description& description, const std::string& key, const std::string& id);
    bool namesResource(const Description& word, const std::string& key) const;

    Pieces m_pieces;
    std::map<std::string, std::uint32_t> m_colors;
    std::vector<Mention> m_mentions;
};

} // namespace quintfell
