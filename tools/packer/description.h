#pragma once

#include "core/serialization/value.h"
#include "tools/packer/content_tree.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A window or a configuration while the packer works on it. Each value remembers where it was written, also after it
// was handed to a piece, so that a fault names the line that the author has to change.
struct Description {
    enum class Kind { SCALAR, LIST, MAP };

    static Description read(const SourceFile& file);

    bool isNone() const { return kind == Kind::SCALAR && scalar.isNone(); }
    bool isList() const { return kind == Kind::LIST; }
    bool isMap() const { return kind == Kind::MAP; }

    const Description* find(std::string_view name) const;
    Description* find(std::string_view name);

    // Removes the entry and answers it; none when there is none.
    Description take(std::string_view name);

    // Maps are joined key by key and lists one after the other; anything else is replaced.
    void layOver(Description other);

    Value value() const;

    [[noreturn]] void fail(std::string_view reason) const;

    Kind kind = Kind::SCALAR;
    std::string key; // under which it stands in a map
    Value scalar;
    bool isQuoted = false;
    std::vector<Description> items;
    std::string_view file; // the tree keeps the text
    int line = 0;
};

} // namespace quintfell
