#pragma once

#include "graphics/frame_link_counter.h"
#include "resources/res_pack_file_based.h"

#include <memory>
#include <string>

namespace quintfell {

struct DecodedPage;

// A page of pixels: an atlas with many pictures, or one large picture. The page itself is never destroyed, so its
// frames stay valid. Its pixels are dropped when the atlas budget needs memory or when the GPU context is lost. They
// are loaded into the same page when they are needed again.
//
// A hidden screen keeps its links. So a page that the budget may unload also rests while it isn't drawn: at most a
// reduced copy stays on the GPU. That is visible for the few frames in which the file is decoded again.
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
    Value m_file; // kept if the page may rest
    std::shared_ptr<Texture> m_page;
    Bitmap m_reducedCopy; // shown while the real pixels are being decoded again
    Subscription m_pixelsNeeded;
    Subscription m_seen;
    Subscription m_restoring;
};

} // namespace quintfell
