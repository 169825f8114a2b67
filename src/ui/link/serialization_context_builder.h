#pragma once

#include "core/serialization/archive.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Makes the context for a new window or layout. It contains the context of the current layout, and a list of named
// values. Each is a constant or the current result of some links.
class SerializationContextBuilder {
public:
    // Returns the "number" of an entry, or else its "string", or else its "boolean", or else a null value.
    static Value readConstant(const Archive& entry);

    SerializationContextBuilder(const Archive& archive, std::string_view key);

    // Returns an archive that contains only the context.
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
