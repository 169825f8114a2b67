#pragma once

#include "core/serialization/archive.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Makes the context for a window or a layout that is about to be opened: all that the declaring layout sees, and a list
// of named values, each a constant or what some links say at that moment.
class SerializationContextBuilder {
public:
    // The "number", "string" or "boolean" of an entry, whichever it has first; else none.
    static Value readConstant(const Archive& entry);

    SerializationContextBuilder(const Archive& archive, std::string_view key);

    // An archive that holds nothing but the context.
    Archive build() const;

private:
    struct ValueLink {
        std::string name;
        Archive entry;
    };

    Archive m_constants;
    std::vector<ValueLink> m_valueLinks;
};

} // namespace quintfell
