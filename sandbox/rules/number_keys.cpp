/*
 * Compares the tree of numbers with a tree of expected keys and throws one error that lists all
 * differences. compare walks down both trees together and collects faults with their paths instead
 * of stopping at the first.
 */
#include "sandbox/rules/number_keys.h"

#include "core/text/concat.h"

#include <stdexcept>

namespace quintfell::rules {

namespace {

class KeyComparison {
public:
    explicit KeyComparison(const Value& numbers) {
        // Each goods name becomes an optional key, so a table of goods may list just some of them,
        // but no unknown ones.
        for (const auto& [name, kind] : numbers["goods"].map())
            m_goods.set(optional(name), {});
    }

    void compare(const Value& part, const Value& keys, const std::string& path) {
        // Every entry of a list is checked against the first entry in keys.
        for (const Value& entry : part.list())
            compare(entry, keys.isList() ? keys.list()[0] : Value(), path);

        const ValueMap& known = keys.text() == "goods" ? m_goods : keys.map();
        for (const auto& [name, value] : part.map()) {
            if (const Value* inner = find(known, name))
                compare(value, *inner, concat(path, name, '.'));
            else
                faults += concat("\n  ", path, name, " is unknown");
        }
        // Keys in parentheses may be missing, and * stands for any name, so neither is demanded
        // here.
        for (const auto& [name, inner] : known)
            if (name != "*" && !name.starts_with('(') && part[name].isNone())
                faults += concat("\n  ", path, name, " is missing");
    }

    std::string faults;

private:
    static std::string optional(const std::string& name) { return concat('(', name, ')'); }

    static const Value* find(const ValueMap& known, const std::string& name) {
        // The order matters: * comes last, so it only catches names without a key of their own.
        for (const std::string& key : {name, optional(name), std::string("*")})
            if (const Value* found = known.find(key))
                return found;
        return nullptr;
    }

    ValueMap m_goods;
};

} // namespace

void checkKeys(const Value& numbers, const Value& keys) {
    KeyComparison comparison(numbers);
    comparison.compare(numbers, keys, "");
    if (!comparison.faults.empty())
        throw std::logic_error(
            concat("sandbox/numbers.yaml differs from sandbox/number_keys.yaml:", comparison.faults));
}

} // namespace quintfell::rules
