#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

class Gamec;
class Item;

// The species of a cat, which never changes.
class CatSpecies {
public:
    CatSpecies(std::int32_t index, const Gamec& gamec);

    std::int32_t index() const { return m_index; }
    const std::string& name() const { return m_name; }

    // Logs a warning, which begins with `className`, if the server now names another species.
    void ignoreChange(std::int32_t toldIndex, std::string_view className) const;

private:
    std::int32_t m_index;
    std::string m_name;
};

// Returns 0 for a skill that the cat hasn't learnt, or that doesn't exist.
std::int32_t skillLevelOf(const Item& cat, int index);

} // namespace quintfell
