/*
 * Walks down the tree of values read from numbers.yaml. Each step returns a new Numbers that
 * carries its dotted path along, so an absent key, a bad index or a value that is no number throws
 * std::logic_error with the exact place.
 */
#include "sandbox/rules/numbers.h"

#include "core/serialization/yaml.h"
#include "core/text/concat.h"

#include <stdexcept>

namespace quintfell::rules {

Numbers Numbers::operator[](std::string_view keys) const {
    const Value& found = m_value.at(keys);
    if (found.isNone())
        throw std::logic_error(concat(m_path, " has no ", keys));
    return {found, concat(m_path, '.', keys)};
}

Numbers Numbers::at(std::int64_t index) const {
    if (index < 0 || index >= size())
        throw std::logic_error(concat(m_path, " has no entry ", index));
    return {m_value.list()[static_cast<std::size_t>(index)], concat(m_path, '.', index)};
}

std::vector<Numbers> Numbers::entries() const {
    std::vector<Numbers> entries;
    entries.reserve(m_value.list().size() + m_value.map().size());
    for (std::int32_t index = 0; index < size(); ++index)
        entries.push_back(at(index));
    for (const auto& [name, value] : m_value.map())
        entries.emplace_back(value, concat(m_path, '.', name));
    return entries;
}

double Numbers::real() const {
    if (!m_value.isNumber())
        throw std::logic_error(concat(m_path, " is no number"));
    return m_value.number();
}

// The fallback covers an absent key alone: a key that holds something other than a number still
// throws.
std::int32_t Numbers::integerOr(std::string_view key, std::int32_t otherwise) const {
    return has(key) ? (*this)[key].integer() : otherwise;
}

Numbers numbers(std::string_view keys) {
    // The text is parsed at the first call, and the result is kept until the program ends.
    static const Numbers all(readYaml(
#include "numbers_text.inc"
                                 ),
                             "numbers");
    return all[keys];
}

} // namespace quintfell::rules
