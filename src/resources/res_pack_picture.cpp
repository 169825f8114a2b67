#include "resources/res_pack_picture.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "platform/gpu/gpu_device.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "platform/picture/astc.h"
#include "platform/picture/picture_decoder.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <array>
#include <functional>

namespace quintfell {

// What the worker makes of a file. A compressed page goes to the GPU as it is, where that can read it.
struct ResPackPicture::Decoded {
    Bitmap pixels;
    Bitmap reducedCopy;
    Value compressed;
    std::string error;
};

static const char* classNameOf(const Archive& record) {
    const std::string format = record.getIdentifier("format");
    return format == "atlas" ? "ResPackAtlas" : format == "atf" ? "ResPackAtf" : "ResPackWebp";
}

ResPackPicture::ResPackPicture(const Archive& record)
    : ResPackFileBased(record, classNameOf(record)), m_isCompressed(record.getIdentifier("format") == "atf") {
    const Archive size = record.getDesc("size");
    m_sizePixels = std::int64_t{std::max(0, size.getInteger("width"))} * std::max(0, size.getInteger("height"));
}

RawRes ResPackPicture::getResByName(const std::string&, const std::string&) const {
    return m_page ? RawRes(Frame::whole(m_page)) : RawRes();
}

void ResPackPicture::unloadPage() {
    ResPackManager::disposePack(*this);
}

void ResPackPicture::setInSight(bool isInSight) {
    if (!isAutoDisposed() || state() != STATE_LOADED || m_isResting == !isInSight)
        return;
    m_isResting = !isInSight;
    if (isInSight)
        return startReadingData(m_file);
    reading().end();
    m_page->upload(m_reducedCopy);
}

void ResPackPicture::freeAllData() {
    if (state() != STATE_FETCHING) // that goes on, and the page that it brings may come to rest
        m_file = {};
    if (std::exchange(m_isInBudget, false))
        FrameLinkCounter::unregisterSource(*this);
    if (m_page)
        m_page->unload();
    ResPackFileBased::freeAllData();
}

void ResPackPicture::fetch() {
    if (FrameLinkCounter::canMakeSpaceFor(*this))
        ResPackFileBased::fetch();
    else
        failForLackOfRoom();
}

void ResPackPicture::failForLackOfRoom() {
    handlePassingError(concat("[", className(), "] can't make enough space for atlas"));
}

// An eighth of each side, at least one pixel. Each is the mean of the diagonal of its block: the copy is seen for a
// moment only, and every page pays for it.
static Bitmap reduced(const Bitmap& bitmap) {
    constexpr int SCALE = 8;
    Bitmap copy = Bitmap::transparent(std::max(bitmap.width / SCALE, 1), std::max(bitmap.height / SCALE, 1));
    for (int y = 0; y < copy.height; ++y)
        for (int x = 0; x < copy.width; ++x) {
            std::array<int, 4> sums{};
            for (int i = 0; i < SCALE; ++i) {
                const std::uint8_t* pixel = bitmap.at(x * SCALE + i % bitmap.width, y * SCALE + i % bitmap.height);
                std::transform(sums.begin(), sums.end(), pixel, sums.begin(), std::plus());
            }
            std::ranges::transform(sums, copy.at(x, y), [](int sum) { return static_cast<std::uint8_t>(sum / SCALE); });
        }
    return copy;
}

void ResPackPicture::startReadingData(const Value& file) {
    if (isAutoDisposed())
        m_file = file;
    const auto decode = [file, isAstc = m_isCompressed,
                         staysCompressed = m_isCompressed && GpuDevice::instance().readsAstc()] {
        Decoded decoded;
        if (staysCompressed) {
            decoded.compressed = file;
            decoded.reducedCopy = Bitmap::transparent(1, 1);
            return decoded;
        }
        try {
            decoded.pixels = isAstc ? decodeAstc(AstcPicture::read(file.bytes())) : decodePicture(file.bytes());
            decoded.reducedCopy = reduced(decoded.pixels);
        } catch (const DataError& fault) {
            decoded.error = fault.what();
        }
        return decoded;
    };
    reading() = Worker::instance().run(decode, [this](Decoded decoded) {
        const auto page = std::make_shared<Decoded>(std::move(decoded));
        ResPackManager::schedulePackReading(reading(), [this, page] {
            show(*page);
            Worker::instance().discard(std::move(page->pixels));
        });
    });
}

void ResPackPicture::show(const Decoded& decoded) {
    if (!decoded.error.empty())
        return handleFatalError(concat("[", className(), "] failed to decode data : ", decoded.error));
    if (!m_isCompressed)
        m_sizePixels = std::int64_t{decoded.pixels.width} * decoded.pixels.height;
    if (!m_isInBudget && !FrameLinkCounter::makeSpaceFor(*this))
        return failForLackOfRoom();
    try {
        upload(decoded);
    } catch (const DataError& fault) {
        return handleFatalError(fault.what());
    }
    if (!std::exchange(m_isInBudget, true))
        FrameLinkCounter::registerSource(*m_page, *this);
    fetchComplete();
}

void ResPackPicture::upload(const Decoded& decoded) {
    m_isResting = false;
    m_reducedCopy = decoded.reducedCopy;
    const bool isAstc = decoded.compressed.isBytes();
    if (m_page && isAstc)
        return m_page->uploadAstc(decoded.compressed.bytes());
    if (m_page)
        return m_page->upload(decoded.pixels);
    m_page = isAstc ? Texture::fromAstc(decoded.compressed.bytes()) : Texture::fromBitmap(decoded.pixels);
    m_pixelsNeeded = m_page->onRestore([this] { restore(); });
}

// Comes from the middle of drawing or building a picture, so the loading waits for its own turn.
void ResPackPicture::restore() {
    const bool isWanted = m_isInBudget || m_page->links() > 0;
    if (!isWanted || state() == STATE_FETCHING)
        return;
    m_page->upload(m_reducedCopy);
    m_restoring = DeviceLoop::instance().callAfter(std::chrono::milliseconds(0), [this] { fetch(); });
}

} // namespace quintfell
