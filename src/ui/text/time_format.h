#pragma once

#include "core/serialization/type_factory.h"

#include <string>
#include <string_view>

namespace quintfell {

// Converts a duration to text for timers. A description chooses the format with a type of the group "time/".
class ITimeFormat : public Creatable {
public:
    static void registerTypes(TypeFactory& factory);

    // Returns the duration as text, with a minus if it is negative. Parts of a unit are cut off, never rounded.
    virtual std::string format(double milliseconds) const = 0;

    // The text for an unknown time.
    virtual std::string_view empty() const = 0;
};

} // namespace quintfell
