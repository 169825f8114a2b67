#pragma once

#include "core/lifetime/ref.h"

namespace quintfell {

// The interface of a clock, such as the client's estimate of the server's time. Users refer to it with a Ref.
class ITimeContext : public Referable {
public:
    // In milliseconds.
    virtual double currentTime() const = 0;
};

} // namespace quintfell
