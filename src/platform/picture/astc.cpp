#include "platform/picture/astc.h"

#include "core/serialization/byte_reader.h"
#include "platform/picture/picture_decoder.h"

#define ASTCENC_DYNAMIC_LIBRARY // declares the library's functions with C names
#include <astcenc.h>

#include <algorithm>
#include <array>

namespace quintfell {

static constexpr std::uint32_t MAGIC = 0x13ABA15C;
static constexpr std::array<std::array<int, 2>, 14> BLOCK_SIZES = {{{4, 4},
                                                                    {5, 4},
                                                                    {5, 5},
                                                                    {6, 5},
                                                                    {6, 6},
                                                                    {8, 5},
                                                                    {8, 6},
                                                                    {8, 8},
                                                                    {10, 5},
                                                                    {10, 6},
                                                                    {10, 8},
                                                                    {10, 10},
                                                                    {12, 10},
                                                                    {12, 12}}};

static int littleEndian24(ByteReader& reader) {
    const int low = reader.u8();
    const int middle = reader.u8();
    return low | middle << 8 | reader.u8() << 16;
}

AstcPicture AstcPicture::read(std::span<const std::uint8_t> data) {
    ByteReader reader(data);
    if (reader.u32() != MAGIC)
        reader.fail("not an ASTC picture");
    AstcPicture picture{};
    picture.blockWidth = reader.u8();
    picture.blockHeight = reader.u8();
    const int blockDepth = reader.u8();
    picture.width = littleEndian24(reader);
    picture.height = littleEndian24(reader);
    const int depth = littleEndian24(reader);
    if (blockDepth != 1 || depth != 1 || picture.format() == static_cast<int>(BLOCK_SIZES.size()))
        reader.fail("a kind of ASTC picture that isn't used for pages");
    if (std::max(picture.width, picture.height) > LONGEST_PICTURE_SIDE)
        reader.fail("an ASTC picture that is too large");
    const auto blocks = [](int pixels, int block) { return static_cast<std::size_t>((pixels + block - 1) / block); };
    const std::size_t size =
        blocks(picture.width, picture.blockWidth) * blocks(picture.height, picture.blockHeight) * 16;
    if (size == 0)
        reader.fail("an ASTC picture without pixels");
    picture.blocks = reader.bytes(size);
    return picture;
}

int AstcPicture::format() const {
    return static_cast<int>(std::ranges::find(BLOCK_SIZES, std::array{blockWidth, blockHeight}) - BLOCK_SIZES.begin());
}

Bitmap decodeAstc(const AstcPicture& picture) {
    astcenc_config config{};
    astcenc_config_init(ASTCENC_PRF_LDR, picture.blockWidth, picture.blockHeight, 1, ASTCENC_PRE_MEDIUM,
                        ASTCENC_FLG_DECOMPRESS_ONLY, &config);
    astcenc_context* context = nullptr;
    Bitmap bitmap = Bitmap::transparent(picture.width, picture.height);
    if (astcenc_context_alloc(&config, 1, &context) != ASTCENC_SUCCESS)
        throw DataError("ASTC pictures can't be decoded here");
    void* pixels = bitmap.pixels.data();
    astcenc_image image{static_cast<unsigned>(picture.width), static_cast<unsigned>(picture.height), 1, ASTCENC_TYPE_U8,
                        &pixels};
    const astcenc_swizzle asStored{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
    const astcenc_error error =
        astcenc_decompress_image(context, picture.blocks.data(), picture.blocks.size(), &image, &asStored, 0);
    astcenc_context_free(context);
    if (error != ASTCENC_SUCCESS)
        throw DataError(astcenc_get_error_string(error));
    return bitmap;
}

} // namespace quintfell
