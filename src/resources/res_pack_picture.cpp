/*
 * Takes a page from its file, through a worker that decodes it, to the GPU, and fills the same
 * Texture again after its pixels were dropped. The path is fetch, startReadingData, show and
 * upload; restore enters it again at fetch, and a page that comes back into sight at
 * startReadingData. m_isInBudget says whether the page is registered with FrameLinkCounter, and
 * m_isResting whether it holds at most the reduced copy because it is out of sight.
 */
#include "resources/res_pack_picture.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "graphics/page_sight.h"
#include "platform/gpu/gpu_device.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "resources/decoded_page.h"
#include "resources/head_start.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <utility>

namespace quintfell {

static const char* classNameOf(const Archive& record) {
    const std::string format = record.getIdentifier("format");
    return format == "atlas" ? "ResPackAtlas" : format == "atf" ? "ResPackAtf" : "ResPackWebp";
}

ResPackPicture::ResPackPicture(const Archive& record)
    : ResPackFileBased(record, classNameOf(record)), m_isCompressed(record.getIdentifier("format") == "atf") {
    const Archive size = record.getDesc("size");
    // The budget can ask for this size before anything is decoded. Negative sides count as 0, and
    // the product is taken in 64 bits, since 65536 x 65536 doesn't fit into 32.
    m_sizePixels = std::int64_t{std::max(0, size.getInteger("width"))} * std::max(0, size.getInteger("height"));
}

RawRes ResPackPicture::getResByName(const std::string&, const std::string&) const {
    return m_page ? RawRes(Frame::whole(m_page)) : RawRes();
}

void ResPackPicture::unloadPage() {
    ResPackManager::disposePack(*this);
}

void ResPackPicture::setInSight(bool isInSight) {
    if (state() != STATE_LOADED || m_isResting == !isInSight)
        return;
    m_isResting = !isInSight;
    if (isInSight)
        return startReadingData(m_file);
    // A decode that is still running would end in upload, which overwrites the reduced copy and
    // clears m_isResting.
    reading().end();
    m_page->upload(m_reducedCopy);
}

void ResPackPicture::freeAllData() {
    if (state() != STATE_FETCHING) // a running fetch continues, and its page may then rest
        m_file = {};
    m_seen.end();
    m_isResting = false;
    if (std::exchange(m_isInBudget, false))
        FrameLinkCounter::unregisterSource(*this);
    // Only the pixels go. m_page itself stays set, so frames that link to it show the next upload.
    if (m_page)
        m_page->unload();
    ResPackFileBased::freeAllData();
}

// This only asks whether room could be made. The room is claimed in show, once the file has proved
// readable.
void ResPackPicture::fetch() {
    if (FrameLinkCounter::canMakeSpaceFor(*this))
        ResPackFileBased::fetch();
    else
        failForLackOfRoom();
}

void ResPackPicture::failForLackOfRoom() {
    handlePassingError(concat("[", className(), "] can't make enough space for atlas"));
}

void ResPackPicture::startReadingData(const Value& file) {
    if (isAutoDisposed())
        m_file = file;
    using Format = DecodedPage::Format;
    const Format format = !m_isCompressed                     ? Format::PICTURE
                          : GpuDevice::instance().readsAstc() ? Format::ASTC_FOR_GPU
                                                              : Format::ASTC;
    // takePage runs here, on the calling thread. The worker gets its own copies and doesn't touch
    // this object. Without a page from the head start it decodes the file itself.
    const auto decode = [file, format, begun = HeadStart::takePage(record()["filePath"].text())] {
        std::optional<DecodedPage> page = begun ? begun->get() : std::nullopt;
        return page ? *std::move(page) : DecodedPage::read(file, format);
    };
    reading() = Worker::instance().run(decode, [this](DecodedPage decoded) {
        const auto page = std::make_shared<DecodedPage>(std::move(decoded));
        ResPackManager::schedulePackReading(reading(), [this, page] {
            show(*page);
            Worker::instance().discard(std::move(page->pixels));
        });
    });
}

std::string ResPackPicture::errorText(const std::string& fault) const {
    if (m_isCompressed)
        return fault;
    const bool isAtlas = className() == "ResPackAtlas";
    return concat("[", className(), isAtlas ? "] content is not Bitmap: " : "] failed to decode data : ", fault);
}

void ResPackPicture::show(DecodedPage& decoded) {
    if (!decoded.error.empty())
        return handleFatalError(errorText(decoded.error));
    // The real size replaces the recorded one before makeSpaceFor is called. A compressed page may
    // have no pixels to measure, so it keeps the size from the record.
    if (!m_isCompressed)
        m_sizePixels = std::int64_t{decoded.pixels.width} * decoded.pixels.height;
    if (!m_isInBudget && !FrameLinkCounter::makeSpaceFor(*this))
        return failForLackOfRoom();
    try {
        upload(decoded);
    } catch (const GpuError& refusal) {
        return handlePassingError(refusal.what());
    } catch (const DataError& fault) {
        return handleFatalError(fault.what());
    }
    // The page is registered only after a successful upload, because m_page may not exist earlier
    // and a refused page mustn't count.
    if (!std::exchange(m_isInBudget, true)) {
        FrameLinkCounter::registerSource(*m_page, *this);
        if (isAutoDisposed())
            m_seen = PageSight::watch(*m_page, [this](bool isInSight) { setInSight(isInSight); });
    }
    fetchComplete();
}

void ResPackPicture::upload(DecodedPage& decoded) {
    m_isResting = false;
    m_reducedCopy = std::move(decoded.reducedCopy);
    const bool isAstc = decoded.compressed.isBytes();
    const bool isNew = !m_page;
    if (isNew) {
        m_page = isAstc ? Texture::fromAstc(decoded.compressed.bytes())
                        : Texture::fromBitmap({decoded.pixels.width, decoded.pixels.height, {}});
        m_pixelsNeeded = m_page->onRestore([this] { restore(); });
    }
    // A new ASTC page already got its data from fromAstc, while a new bitmap page has only a size
    // and is filled here.
    const bool isTaken = isAstc             ? isNew || m_page->uploadAstc(decoded.compressed.bytes())
                         : isAutoDisposed() ? m_page->uploadWhenDrawn(std::move(decoded.pixels))
                                            : m_page->upload(decoded.pixels);
    if (!isTaken)
        throw GpuError("the GPU refused the page");
}

// Called while a picture is being drawn or built, so the loading is started later.
void ResPackPicture::restore() {
    const bool isWanted = m_isInBudget || m_page->links() > 0;
    if (!isWanted || state() == STATE_FETCHING)
        return;
    m_page->upload(m_reducedCopy);
    if (m_isResting)
        return; // it is decoded when it becomes visible
    // This goes back to fetch and not to m_file, which is kept only for pages that are disposed
    // automatically.
    m_restoring = DeviceLoop::instance().callAfter(std::chrono::milliseconds(0), [this] { fetch(); });
}

} // namespace quintfell
