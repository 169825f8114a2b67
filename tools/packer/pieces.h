#pragma once

#include "tools/packer/description.h"

#include <map>
#include <string>

namespace quintfell {

// Pieces are parts of descriptions that are written once and used by many, such as a button or the frame of a window.
// They are defined in files that end in ".pieces.yaml". The packer replaces each use by the piece's content, so the
// game doesn't know them. The content's README explains how to write them.
class Pieces {
public:
    explicit Pieces(const ContentTree& tree);

    Description expand(const Description& description) const { return expand(description, nullptr, 0); }

private:
    // If the source is inside a piece, `parameters` are those of that piece. Otherwise null.
    Description expand(const Description& source, const Description* parameters, int depth) const;
    Description use(Description given, int depth) const;

    std::map<std::string, Description> m_pieces;
};

} // namespace quintfell
