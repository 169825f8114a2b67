#pragma once

#include "core/random/random.h"
#include "core/timers/clock.h"
#include "sandbox/sandbox.h"
#include "tests/support/server_identity.h"

#include <cstdlib>

namespace quintfell {

// Returns the setup of a sandbox on free ports that follows the test's clock. Its dice are the same in every run.
inline Sandbox::Setup testSetup(const std::filesystem::path& folder) {
    constexpr std::int64_t SOME_MORNING = 1'800'000'000'000;
    setenv("no_proxy", "*", 1); // the game must reach the sandbox also on a computer that has a proxy
    return {.folder = folder,
            .clock = [] { return SOME_MORNING + Clock::now(); },
            .dice = [random = LCRandom(1)](std::int32_t sides) mutable { return random.range32(0, sides); },
            .identity = serverSide()};
}

} // namespace quintfell
