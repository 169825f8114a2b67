#include "resources/picture_file.h"

#include "platform/picture/picture_decoder.h"

#include <map>

namespace quintfell {

static std::shared_ptr<Texture> makePage(const Value& file, PictureDecoding decoding) {
    if (decoding == PictureDecoding::NOW)
        return Texture::fromBitmap(decodePicture(file.bytes()));
    std::shared_ptr<Texture> page = Texture::fromBitmap(measurePicture(file.bytes()));
    page->uploadLater(file);
    return page;
}

// The page keeps the encoded file, which is small, to restore lost pixels. So the file's address identifies the page as
// long as the page lives.
Frame frameOfPictureFile(const Value& file, PictureDecoding decoding) {
    static std::map<const void*, std::weak_ptr<Texture>> pages;
    std::erase_if(pages, [](const auto& entry) { return entry.second.expired(); });
    std::weak_ptr<Texture>& known = pages[file.bytes().data()];
    if (const std::shared_ptr<Texture> page = known.lock())
        return Frame::whole(page);

    const std::shared_ptr<Texture> page = makePage(file, decoding);
    page->onRestore([page = page.get(), file] { page->uploadLater(file); }).keepForever();
    known = page;
    return Frame::whole(page);
}

} // namespace quintfell
