#pragma once

#include "tools/packer/description.h"

#include <map>
#include <string>

namespace quintfell {

// What is written once and named by many descriptions: a button, the frame of a window. The files that end in
// ".pieces.yaml" define them, and the packer writes them out, so the game knows nothing of pieces. The content's README
// tells how they are written.
class Pieces {
public:
    explicit Pieces(const ContentTree& tree);

    // The description with every piece written out.
    Description expand(const Description& description) const { return expand(description, nullptr, 0); }

private:
    // "parameters" are those of the piece in whose body the source stands, if it does.
    Description expand(const Description& source, const Description* parameters, int depth) const;
    Description use(Description given, int depth) const;

    std::map<std::string, Description> m_pieces;
};

} // namespace quintfell
