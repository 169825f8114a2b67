#pragma once

#include "core/lifetime/ref.h"

namespace quintfell {

// A clock that somebody else keeps, such as the server's time as the client follows it. It is held by Ref.
class ITimeContext : public Referable {
public:
    // Milliseconds.
    virtual double currentTime() const = 0;
};

} // namespace quintfell
