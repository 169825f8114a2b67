#pragma once

#include "core/random/random.h"

namespace quintfell {

// While it lives, every unseeded draw gives what a test says: a number from 0 up to, not including, 1.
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
