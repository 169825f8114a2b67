#pragma once

#include "core/serialization/type_factory.h"

#include <string>
#include <string_view>

namespace quintfell {

// Writes a duration as a timer shows it. A description names one by a type of the group "time/".
class ITimeFormat : public Creatable {
public:
    static void registerTypes(TypeFactory& factory);

    // Units are cut off, never rounded. A negative duration gets a minus in front.
    virtual std::string format(double milliseconds) const = 0;

    // What stands in the place of a time that isn't known.
    virtual std::string_view empty() const = 0;
};

} // namespace quintfell
