#pragma once

#include "core/serialization/value.h"
#include "tools/packer/content_tree.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A window or a configuration while the packer processes it. Each value keeps its file and line, also after it was
// passed to a piece. So a fault names the line that the author must change.
struct Description {
    enum class Kind { SCALAR, LIST, MAP };

    static Description read(const SourceFile& file);

    bool isNone() const { return kind == Kind::SCALAR && scalar.isNone(); }
    bool isList() const { return kind == Kind::LIST; }
    bool isMap() const { return kind == Kind::MAP; }

    const Description* find(std::string_view name) const;
    Description* find(std::string_view name);

    // Removes an entry and returns it, or an empty description if it doesn't exist.
    Description take(std::string_view name);

    // Merges another description into this one: merges maps by key, appends lists, and replaces any other value.
    void layOver(Description other);

    Value value() const;

    [[noreturn]] void fail(std::string_view reason) const;

    Kind kind = Kind::SCALAR;
    std::string key; // the key in the surrounding map
    Value scalar;
    bool isQuoted = false;
    std::vector<Description> items;
    std::string_view file; // the path; refers to the SourceFile, which must live longer
    int line = 0;
};

} // namespace quintfell
