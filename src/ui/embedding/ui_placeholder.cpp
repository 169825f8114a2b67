/*
 * Holds at most one nested layout and passes ticks, debug display and closing on to it. A text
 * from a link replaces the layout as a whole.
 */
#include "ui/embedding/ui_placeholder.h"

#include "core/lifetime/bin.h"

namespace quintfell {

UIPlaceholder::UIPlaceholder(const Archive& archive)
    : UILeafBase(archive, 0xFF00FF), m_contextBuilder(archive, "context") {
    if (archive.hasKey("resource"))
        buildContent(archive.getString("resource"));
}

void UIPlaceholder::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* layoutId = std::get_if<std::string>(&data))
        buildContent(*layoutId);
}

void UIPlaceholder::buildContent(std::string_view layoutId) {
    removeContent();
    // The context is built anew for each layout, so it reflects the values of this moment.
    m_content = std::make_unique<UICompositeElement>(layoutId, m_contextBuilder.build());
    present(*m_content);
    needArrange();
}

void UIPlaceholder::removeContent() {
    if (auto old = std::move(m_content)) {
        old->detachFromParent();
        old->close();
        Bin::put(std::move(old));
    }
}

void UIPlaceholder::tick() {
    if (m_content)
        m_content->tick();
}

void UIPlaceholder::showDebug(bool show) {
    UILeafBase::showDebug(show);
    if (m_content)
        m_content->showDebug(show);
}

void UIPlaceholder::close() {
    // The links go first, so they can't request new content after the removal.
    UILeafBase::close();
    removeContent();
}

} // namespace quintfell
