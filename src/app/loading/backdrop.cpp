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

// Scales the picture so that it covers the stage, and decides which parts are cut off. The sky behind the title loses
// less than the meadow below. An upright stage loses less on the left, where the house is.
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
