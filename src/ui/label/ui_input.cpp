#include "ui/label/ui_input.h"

#include "ui/state/ui_globals_cache.h"

namespace quintfell {

static bool nothingHides(const DisplayNode& node) {
    return node.visible() && (!node.parent() || nothingHides(*node.parent()));
}

UIInput::UIInput(const Archive& archive)
    : UILeafBase(archive, 0x0000FF),
      m_field(archive.getDesc("input"), [name = archive.getString("name")](const std::string& text) {
          UIGlobalsCache::instance().setInputTextValue(name, text);
      }) {
    m_field.move(0, 0);
    m_field.attachTo(node());
    if (archive.getBool("showLastText"))
        m_field.setText(UIGlobalsCache::instance().getInputTextValue(archive.getString("name")));
    if (const std::string hint = archive.getString("defaultText"); !hint.empty())
        m_hint.follow(hint);
}

void UIInput::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* size = std::get_if<UISize>(&data); size && measure() != Size{size->width, size->height}) {
        m_field.updateSize(size->width, size->height);
        needArrange();
    }
}

// Tells the field when it has appeared, and takes its focus away when it has disappeared. It is visible only if the
// control, all its parents and the window are.
void UIInput::tick() {
    const bool isShown = nothingHides(m_field);
    if (std::exchange(m_wasShown, isShown) != isShown)
        isShown ? m_field.onAppeared() : m_field.dropFocus();
}

void UIInput::handleWindowCovered(bool covered) {
    if (covered)
        m_field.dropFocus();
}

void UIInput::close() {
    UILeafBase::close();
    m_field.dropFocus();
}

} // namespace quintfell
