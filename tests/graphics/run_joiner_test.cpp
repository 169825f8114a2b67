#include "graphics/run_joiner.h"
#include "graphics/texture.h"
#include "platform/gpu/gpu_device.h"

#include <gtest/gtest.h>

#include <array>
#include <random>
#include <span>

namespace quintfell {

static constexpr int JOINED_SIDE = 32;

// Returns triangles with corners on whole and half pixels, so that many triangles just touch, and many edges go through
// the middle of a pixel.
static GpuBatch scatteredTriangles(std::mt19937& random, std::span<const GpuState> states) {
    const auto below = [&](unsigned limit) { return static_cast<float>(random() % (2 * limit)) / 2; };
    GpuBatch batch;
    for (int triangle = 0; triangle < 60; ++triangle) {
        const float x = below(JOINED_SIDE) - 4;
        const float y = below(JOINED_SIDE) - 4;
        const auto color = static_cast<GpuColor>((random() & 0x7F7F7F) | 0x80000000);
        for (int corner = 0; corner < 3; ++corner) {
            batch.indices.push_back(static_cast<std::uint32_t>(batch.vertices.size()));
            batch.vertices.push_back({x + below(10), y + below(10), 0, 0, color});
        }
        batch.closeRun(states[random() % states.size()]);
    }
    return batch;
}

TEST(RunJoiner, ChangesNoPixelWhateverLiesOnWhat) {
    const auto orange = Texture::fromBitmap({1, 1, {255, 128, 0, 255}});
    const auto blue = Texture::fromBitmap({1, 1, {0, 128, 255, 255}});
    const std::array states{GpuState{.texture = orange->gpu()}, GpuState{.texture = blue->gpu()},
                            GpuState{.texture = blue->gpu(), .blend = {GpuFactor::ONE, GpuFactor::ONE}},
                            GpuState{.texture = blue->gpu(), .clip = {8, 4, 12, 20}}, GpuState{}};
    const auto target = Texture::renderTarget(JOINED_SIDE, JOINED_SIDE);
    const auto pixelsOf = [&](const GpuBatch& batch) {
        GpuDevice::instance().draw(batch, target->gpu(), 0);
        return target->read().pixels;
    };
    std::mt19937 random(1);
    RunJoiner joiner;
    for (int scene = 0; scene < 100; ++scene) {
        const GpuBatch painted = scatteredTriangles(random, states);
        GpuBatch joined = painted;
        joiner.join(joined);
        ASSERT_LT(joined.runs.size(), painted.runs.size()) << scene;
        ASSERT_TRUE(pixelsOf(joined) == pixelsOf(painted)) << scene;
    }
}

} // namespace quintfell
