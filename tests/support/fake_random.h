#pragma once

#include "core/random/random.h"

namespace quintfell {

// While this exists, every random number without a seed is the one that the test has set: from 0 up to, but not
// including, 1.
class FakeRandom {
public:
    explicit FakeRandom(double first = 0) : next(first) {
        RandomUtils::replace([this] { return next; });
    }
    FakeRandom(const FakeRandom&) = delete;
    FakeRandom& operator=(const FakeRandom&) = delete;
    ~FakeRandom() { RandomUtils::replace(nullptr); }

    double next;
};

} // namespace quintfell
