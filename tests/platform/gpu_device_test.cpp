#include "platform/gpu/gpu_device.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/window/window.h"
#include "tests/support/log.h"

#include <GLES3/gl3.h>
#include <gmock/gmock.h>

#include <array>
#include <set>

namespace quintfell {

// Draws a white triangle on black and returns the values of red in a row of pixels that crosses its slanting edge.
static std::set<int> shadesAtAnEdge(int samples) {
    GpuDevice& gpu = GpuDevice::instance();
    const GpuTexture white(Bitmap{1, 1, {255, 255, 255, 255}});
    GpuBatch batch;
    batch.vertices = {{0, 0, 0, 0, 0xFFFFFFFF}, {64, 0, 0, 0, 0xFFFFFFFF}, {0, 23, 0, 0, 0xFFFFFFFF}};
    batch.indices = {0, 1, 2};
    batch.closeRun({.texture = &white});
    gpu.setAntialiasing(samples);
    gpu.draw(batch, nullptr, 0xFF000000);
    gpu.present();
    std::array<std::uint8_t, 64 * 4> row{};
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    const int height = static_cast<int>(Window::instance().size().height);
    glReadPixels(0, height - 10, 64, 1, GL_RGBA, GL_UNSIGNED_BYTE, row.data());
    std::set<int> shades;
    for (std::size_t i = 0; i < row.size(); i += 4)
        shades.insert(row[i]);
    return shades;
}

TEST(GpuDevice, APageThatWasRefusedIsDrawnOnceTheGpuTakesIt) {
    const GpuTexture target(1, 1);
    const GpuTexture page(std::make_shared<const Bitmap>(Bitmap{1, 1, {255, 0, 0, 255}}));
    GpuBatch batch;
    batch.vertices = {{0, 0, 0, 0, 0xFFFFFFFF}, {2, 0, 0, 0, 0xFFFFFFFF}, {0, 2, 0, 0, 0xFFFFFFFF}};
    batch.indices = {0, 1, 2};
    batch.closeRun({.texture = &page});
    const auto drawn = [&] {
        GpuDevice::instance().draw(batch, &target, 0xFFFFFFFF);
        return target.read().pixels;
    };
    Log log;
    GLuint empty = 0; // while this buffer is the source of pixels, the GPU refuses every upload
    glGenBuffers(1, &empty);
    glBindBuffer(GL_PIXEL_UNPACK_BUFFER, empty);
    EXPECT_EQ(drawn(), (Value::Bytes{255, 255, 255, 255}));
    EXPECT_EQ(drawn(), (Value::Bytes{255, 255, 255, 255}));
    glDeleteBuffers(1, &empty);
    EXPECT_EQ(drawn(), (Value::Bytes{255, 0, 0, 255}));
    EXPECT_THAT(log.take(), testing::ElementsAre(testing::HasSubstr("1 x 1 was refused")));
}

TEST(GpuDevice, SmoothsEdgesWhenItIsAskedTo) {
    EXPECT_EQ(shadesAtAnEdge(0), (std::set{0, 255}));
    EXPECT_GT(shadesAtAnEdge(4).size(), 2u);
    EXPECT_EQ(shadesAtAnEdge(0), (std::set{0, 255}));
}

} // namespace quintfell
