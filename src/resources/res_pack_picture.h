#pragma once

#include "graphics/frame_link_counter.h"
#include "resources/res_pack_file_based.h"

#include <memory>
#include <string>

namespace quintfell {

struct DecodedPage;

// A page of pixels: an atlas that many pictures are cut from, or one large picture. The page itself stays for good, so
// that frames cut from it stay valid. Its pixels go when the atlas budget needs room, or with the GPU context, and come
// back into the same page when something shows it.
//
// A hidden screen keeps its links. So a page that the budget may unload also rests while nothing of it is drawn: only
// its reduced copy stays on the GPU, and is seen for the few frames that decoding the file again takes.
class ResPackPicture final : public ResPackFileBased, private IFrameSource {
public:
    explicit ResPackPicture(const Archive& record);

    RawRes getResByName(const std::string& name, const std::string& locale) const override;
    void freeAllData() override;

protected:
    void fetch() override;
    void startReadingData(const Value& file) override;

private:
    std::string name() const override { return ResPack::name(); }
    std::int64_t sizePixels() const override { return m_sizePixels; }
    bool isAutoDisposed() const override { return ResPack::isAutoDisposed(); }
    void unloadPage() override;
    void setInSight(bool isInSight);

    void show(DecodedPage& decoded);
    void upload(DecodedPage& decoded);
    std::string errorText(const std::string& fault) const;
    void restore();
    void failForLackOfRoom();

    bool m_isCompressed;
    std::int64_t m_sizePixels;
    bool m_isInBudget = false;
    bool m_isResting = false;
    Value m_file; // of a page that may rest
    std::shared_ptr<Texture> m_page;
    Bitmap m_reducedCopy; // stands in while the pixels are on their way back
    Subscription m_pixelsNeeded;
    Subscription m_seen;
    Subscription m_restoring;
};

} // namespace quintfell
