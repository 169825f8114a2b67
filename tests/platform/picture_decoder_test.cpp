#include "core/serialization/byte_reader.h"
#include "platform/picture/picture_decoder.h"
#include "tests/support/picture_files.h"

#include <gtest/gtest.h>

namespace quintfell {

using File = Value::Bytes;

// A picture file and its pixels. Most files show a half transparent red pixel on the left and a white one on the right.
struct Sample {
    const char* name;
    File file;
    std::vector<int> pixels;
    int tolerance;
};

static File fromHex(std::string_view digits) {
    File file;
    for (std::size_t i = 0; i < digits.size(); i += 2)
        file.push_back(static_cast<std::uint8_t>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16)));
    return file;
}

static std::vector<Sample> samples() {
    const std::vector<int> clear = {128, 0, 0, 128, 255, 255, 255, 255};
    const std::vector<int> opaque = {255, 127, 127, 255, 255, 255, 255, 255};
    return {
        {"PNG", pngFile({255, 0, 0, 128, 255, 255, 255, 255}), clear, 0},
        {"JPEG", jpegFile({200, 200, 200, 255, 200, 200, 200, 255}), {200, 200, 200, 255, 200, 200, 200, 255}, 2},
        {"WebP without loss",
         fromHex("5249464620000000574542505650384c140000002f010000100f30fff33fffff030c2d5420a2ff01"), clear, 1},
        {"WebP with a separate alpha",
         fromHex("524946466000000057454250565038580a00000010000000010000000000414c5048030000000080ff0056503820"
                 "36000000f001009d012a0200010001402625a00274ba000308f78d5000fefc437ec3bffc8afffa65d357e2b7d40c"
                 "9cfff3d33fadbf8ffc640000"),
         clear, 70},
        {"WebP with loss",
         fromHex("524946463c000000574542505650382030000000b001009d012a0200010001402625a00274010efe02ec00fefe6d"
                 "18437d53bc177aaa9ebf1bbff8873fadbfee53588000"),
         opaque, 70},
    };
}

TEST(PictureDecoder, ReadsEveryFormatWithColoursMultipliedByAlpha) {
    for (const Sample& sample : samples()) {
        SCOPED_TRACE(sample.name);
        const Bitmap bitmap = decodePicture(sample.file);
        ASSERT_EQ(bitmap.width, 2);
        ASSERT_EQ(bitmap.height, 1);
        for (std::size_t i = 0; i < sample.pixels.size(); ++i)
            EXPECT_NEAR(bitmap.pixels[i], sample.pixels[i], sample.tolerance) << "byte " << i;
    }
}

TEST(PictureDecoder, RefusesWhatIsTooLargeCutOrNoPicture) {
    for (const Sample& sample : samples()) {
        SCOPED_TRACE(sample.name);
        EXPECT_THROW(decodePicture(sample.file, 1), DataError);
        for (std::size_t length = 0; length < 20; ++length)
            EXPECT_THROW(decodePicture(std::span(sample.file).first(length)), DataError) << length;
    }
    EXPECT_THROW(decodePicture(File(100, 'x')), DataError);
    const File endsWithinATextBeforeThePixels =
        fromHex("89504e470d0a1a0a0000000d4948445200000002000000010806000000f4227f8a0000010074455874");
    EXPECT_THROW(decodePicture(endsWithinATextBeforeThePixels), DataError);
    File beginsWithASizeOfOnePixel = samples().front().file;
    const File unknownChunk = fromHex("000000086162436400000001000000010a0b0c0d");
    beginsWithASizeOfOnePixel.insert(beginsWithASizeOfOnePixel.begin() + 8, unknownChunk.begin(), unknownChunk.end());
    EXPECT_THROW(decodePicture(beginsWithASizeOfOnePixel, 1), DataError);
    File hasHundredsOfScans = samples()[1].file;
    for (int i = 0; i < 200; ++i)
        hasHundredsOfScans.insert(hasHundredsOfScans.end(), {0xFF, 0xDA});
    EXPECT_THROW(decodePicture(hasHundredsOfScans), DataError);
}

} // namespace quintfell
