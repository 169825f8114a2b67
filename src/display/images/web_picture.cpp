/*
 * Decodes a web picture into pixels, with data errors turned into text, and makes a texture page
 * that keeps the file for a later restore.
 */
#include "display/images/web_picture.h"

#include "core/serialization/byte_reader.h"
#include "platform/picture/picture_decoder.h"

namespace quintfell {

WebPicture WebPicture::decode(Value file) {
    constexpr int LONGEST_SIDE = 1024;
    try {
        Bitmap pixels = decodePicture(file.bytes(), LONGEST_SIDE);
        return {std::move(file), std::move(pixels), {}};
    } catch (const DataError& fault) {
        return {{}, {}, fault.what()};
    }
}

Frame WebPicture::toFrame() const {
    Frame frame = Frame::whole(Texture::fromBitmap(pixels));
    // The texture keeps this callback, so a shared pointer here would make it own itself.
    frame.texture->onRestore([page = frame.texture.get(), file = file] { page->uploadLater(file); }).keepForever();
    return frame;
}

} // namespace quintfell
