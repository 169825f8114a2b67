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

// A long phone loses more of the meadow than of the sky, in which the title stands. An upright one keeps the house,
// which stands left of the middle.
void Backdrop::cover() {
    const Rectangle picture = m_picture.originalBounds();
    if (picture.empty())
        return;
    const double scale = std::max(m_stage.width / picture.width, m_stage.height / picture.height);
    const double lostOnTheLeft = m_stage.height > m_stage.width ? 0.25 : 0.5;
    setTransform(Transform::scaling(scale, scale)
                     .translate((m_stage.width - picture.width * scale) * lostOnTheLeft,
                                (m_stage.height - picture.height * scale) / 4));
}

} // namespace quintfell
