#pragma once

#include "display/images/external_image.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>

namespace quintfell {

// "ui/externalimage": a picture from the web in a box of a fixed size. An animation may be shown while it loads.
class UIExternalImage : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIExternalImage(const Archive& archive, ExternalImageOptions options = {});

    // Accepts an address.
    void update(const UIData& data) override;

    void tick() override;

private:
    Size measure() const override { return sizeOf(m_picture->bounds()); }
    void showLoading();

    std::unique_ptr<ExternalImage> m_picture;
    std::unique_ptr<IAnimatedElement> m_loading; // may be null
    Subscription m_pictureUpdated;
};

// "ui/avatar": the avatar of a player. All avatars share one cache.
class UIAvatar final : public UIExternalImage {
public:
    explicit UIAvatar(const Archive& archive);
};

} // namespace quintfell
