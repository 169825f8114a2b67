#pragma once

#include "tools/packer/descriptions.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Checks the windows and configurations against the program's code, which the packer doesn't know: the types of
// controls, links, actions and conditions, their words, counters, the species of the cats, and keys that the program
// never reads. So the build reports a misspelt name, and not a player.
class ContentCheck {
public:
    // The literals are all texts in quotation marks in the program's sources. Every name that a description can use is
    // one of them.
    ContentCheck(const ContentTree& tree, const Descriptions& descriptions, std::set<std::string> literals);

    // Checks the sandbox's numbers.yaml too: each key must stand in the literals of the sandbox, where a path such as
    // "boss.restTime" names several, or of the program. Only goods, products and stories have names of their own.
    void checkNumbers(const Description& numbers, const std::set<std::string>& sandboxLiterals);

    // The faults, each with file, line and reason like the messages of a compiler.
    const std::vector<std::string>& faults() const { return m_faults; }

private:
    void check(const Description& part);
    void checkType(const Description& part, const std::string& type);
    void checkWords(const Description& part);
    void blame(const Description& part, std::string_view reason);

    std::set<std::string> m_literals;
    std::set<std::string> m_species;
    std::set<std::string> m_names; // of species and resources
    std::vector<std::string> m_faults;
};

} // namespace quintfell
