#include "ui/container/ui_space.h"

namespace quintfell {

UISpace::UISpace(const Archive& archive) : UISizedBase(archive) {
    followNamedSize(archive.getString("sizeName"));
}

void UISpace::update(const UIData& data) {
    UISizedBase::update(data);
    if (const auto* size = std::get_if<UISize>(&data))
        resize({size->width, size->height});
}

void UISpace::resize(Size size) {
    format().setMeasured(size);
}

} // namespace quintfell
