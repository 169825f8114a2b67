#include "app/loading/backdrop.h"

#include <algorithm>

namespace quintfell {

Backdrop::Backdrop(DisplayNode& canvas, Size stage) {
    attachTo(canvas);
    m_picture.attachTo(*this);
    m_pictureLoaded = m_picture.setOnResUpdateCallBack([this] { cover(); });
    onResize(stage);
}

void Backdrop::onResize(Size stage) {
    m_stage = stage;
    cover();
}

// A long phone loses more of the meadow than of the sky, in which the title stands.
void Backdrop::cover() {
    const Rectangle picture = m_picture.originalBounds();
    if (picture.empty())
        return;
    const double scale = std::max(m_stage.width / picture.width, m_stage.height / picture.height);
    setTransform(
        Transform::scaling(scale, scale)
            .translate((m_stage.width - picture.width * scale) / 2, (m_stage.height - picture.height * scale) / 4));
}

} // namespace quintfell
