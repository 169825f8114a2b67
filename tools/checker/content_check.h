#pragma once

#include "tools/packer/descriptions.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Holds the windows and configurations against what the program knows, since the packer knows pictures and texts but no
// code: the types of controls, links, actions and conditions, their words, counters, the species of the cats, and keys
// that nobody reads. Whoever mistypes one is told at the build, and not by a player.
class ContentCheck {
public:
    // Whatever a description can name stands in the program's sources as a literal.
    ContentCheck(const ContentTree& tree, const Descriptions& descriptions, std::set<std::string> literals);

    // What is wrong, as a compiler says it: file, line and reason.
    const std::vector<std::string>& faults() const { return m_faults; }

private:
    void check(const Description& part);
    void checkType(const Description& part, const std::string& type);
    void blame(const Description& part, std::string_view reason);

    std::set<std::string> m_literals;
    std::set<std::string> m_species;
    std::vector<std::string> m_faults;
};

} // namespace quintfell
