#include "core/serialization/byte_reader.h"
#include "graphics/picture.h"
#include "graphics/shared_pages.h"
#include "graphics/texture.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/loop/worker.h"
#include "platform/picture/astc.h"
#include "tests/support/log.h"
#include "tests/support/picture_files.h"
#include "tests/support/pixels.h"

#include <GLES3/gl3.h>

namespace quintfell {

static void addPlainBlock(std::vector<std::uint8_t>& data, std::array<std::uint8_t, 4> color) {
    data.insert(data.end(), {0xFC, 0xFD, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF});
    for (const std::uint8_t part : color)
        data.insert(data.end(), {part, part});
}

// Returns a picture of 6 by 8 pixels in blocks of 4 by 4: red and green above, blue and transparent below.
static std::vector<std::uint8_t> compressedPicture() {
    std::vector<std::uint8_t> data{0x13, 0xAB, 0xA1, 0x5C, 4, 4, 1, 6, 0, 0, 8, 0, 0, 1, 0, 0};
    for (const auto& color : {std::array<std::uint8_t, 4>{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}, {}})
        addPlainBlock(data, color);
    return data;
}

TEST(Texture, ShowsACompressedPictureOnTheGpuAsItIsDecodedInSoftware) {
    const std::vector<std::uint8_t> data = compressedPicture();
    const Picture picture(Frame::whole(Texture::fromAstc(data)));
    for (const Bitmap& bitmap : {drawToBitmap(picture, 6, 8), decodeAstc(AstcPicture::read(data))}) {
        EXPECT_EQ(pixelAt(bitmap, 0, 0), Pixel{0xFF0000FF});
        EXPECT_EQ(pixelAt(bitmap, 5, 3), Pixel{0x00FF00FF});
        EXPECT_EQ(pixelAt(bitmap, 3, 4), Pixel{0x0000FFFF});
        EXPECT_EQ(pixelAt(bitmap, 4, 7), Pixel{0});
    }
}

TEST(Texture, WhatTheGpuRefusesIsToldAndPassedOn) {
    GpuDevice& gpu = GpuDevice::instance();
    const int longestSide = gpu.longestSide();
    const auto page = Texture::fromBitmap({1, 1, {255, 0, 0, 255}});
    Log log;
    gpu.limitSides(4);
    EXPECT_THROW(Texture::fromBitmap(Bitmap::transparent(5, 1)), GpuError);
    EXPECT_THROW(Texture::fromAstc(compressedPicture()), GpuError);
    EXPECT_FALSE(Texture::renderTarget(1, 5)->loaded());
    EXPECT_FALSE(page->upload(Bitmap::transparent(5, 1)));
    EXPECT_EQ(SharedPages::add(Bitmap::transparent(2000, 1)), nullptr);
    gpu.limitSides(longestSide);
    EXPECT_THAT(log.take(),
                testing::ElementsAre(testing::StartsWith("E [Frame][fromNativeBitmapData] context.driverInfo:"),
                                     testing::StartsWith("E [Frame][fromAtf] context.driverInfo:"),
                                     testing::HasSubstr("1 x 5 is too large"), testing::_, testing::_));
    EXPECT_EQ(pixelAt(drawToBitmap(Picture(Frame::whole(page)), 1, 1), 0, 0), Pixel{0xFF0000FF}) << "it stays";
}

TEST(Texture, ADecodedPictureThatTheGpuRefusedIsShownOnceTheGpuTakesIt) {
    const auto page = Texture::fromBitmap(Bitmap{1, 1, {}});
    page->uploadLater(pngFile({255, 0, 0, 255}));
    GLuint empty = 0; // while this buffer is the source of pixels, the GPU refuses every upload
    glGenBuffers(1, &empty);
    glBindBuffer(GL_PIXEL_UNPACK_BUFFER, empty);
    Worker::instance().catchUp();
    glDeleteBuffers(1, &empty);
    EXPECT_EQ(pixelAt(drawToBitmap(Picture(Frame::whole(page)), 1, 1), 0, 0), Pixel{0xFF0000FF});
}

TEST(Texture, RefusesCompressedPicturesThatAreCutOrBent) {
    const std::vector<std::uint8_t> data = compressedPicture();
    for (std::size_t length = 0; length < data.size(); ++length)
        EXPECT_THROW(AstcPicture::read(std::span(data).first(length)), DataError) << length;
    for (std::size_t place = 0; place < 16; ++place) {
        std::vector<std::uint8_t> bent = data;
        bent[place] = 0xFF;
        EXPECT_THROW(AstcPicture::read(bent), DataError) << place;
    }
    std::vector<std::uint8_t> wide = data;
    wide[8] = 0x10; // makes the picture 4102 pixels wide, which is too much even if all blocks exist
    wide.resize(100'000);
    EXPECT_THROW(AstcPicture::read(wide), DataError);
}

} // namespace quintfell
