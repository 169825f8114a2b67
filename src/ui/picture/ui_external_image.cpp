/*
 * Shows an external picture and, until that is ready, an optional loading animation chosen by the
 * "sync" description. showLoading() derives the animation's visibility from the picture's
 * isReady(); it runs at construction, after a new address and from the picture's own callback.
 * tick() advances the animation only during the wait.
 */
#include "ui/picture/ui_external_image.h"

#include "display/animation/animation.h"
#include "display/animation/composite_animation.h"
#include "display/skeleton/skeleton_animation.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

// The first key found wins: with both "animation" and "spine", an Animation is made. With none of
// the three the result is null, which the other methods check for.
static std::unique_ptr<IAnimatedElement> createLoadingAnimation(const Archive& archive) {
    if (archive.hasKey("animation"))
        return std::make_unique<Animation>(archive.getString("animation"));
    if (archive.hasKey("composite"))
        return std::make_unique<CompositeAnimation>(archive.getString("composite"));
    if (archive.hasKey("spine"))
        return SkeletonAnimation::create(archive.getString("spine"), true);
    return nullptr;
}

// The subscription is declared last as well, so its callback finds m_picture and m_loading already
// built, and it is destroyed before either of them.
UIExternalImage::UIExternalImage(const Archive& archive, ExternalImageOptions options)
    : UILeafBase(archive, 0x00FFFF),
      m_picture(ExternalImage::create(archive.getDesc("img"), std::move(options))),
      m_loading(createLoadingAnimation(archive.getDesc("sync"))),
      m_pictureUpdated(m_picture->setOnResUpdateCallBack([this] { showLoading(); })) {
    m_picture->attachTo(node());
    if (!m_loading)
        return;
    m_loading->setTransform(archive.getDesc("sync").getTransform("transform"));
    m_loading->attachTo(node());
    showLoading();
}

void UIExternalImage::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* url = std::get_if<std::string>(&data)) {
        m_picture->switchResource(*url);
        showLoading();
    }
}

void UIExternalImage::tick() {
    if (m_loading && !m_picture->isReady())
        m_loading->tick();
}

void UIExternalImage::showLoading() {
    if (m_loading)
        m_loading->setVisible(!m_picture->isReady());
}

UIAvatar::UIAvatar(const Archive& archive) : UIExternalImage(archive, UIGlobalsCache::instance().avatarOptions()) {}

} // namespace quintfell
