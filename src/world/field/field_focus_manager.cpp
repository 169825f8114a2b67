/*
 * Moves the selection from one widget of a field to another and keeps the context menus beside
 * their anchors. A change of focus runs through safeUpdateFocus, which lets the old widget go,
 * asks the new one for a menu and an anchor, and replaces the menus. A menu that is still closing
 * stays in the list, so it goes on following the ground. onResize and scroll store the values with
 * which onStage converts an anchor, and then place the menus anew.
 */
#include "world/field/field_focus_manager.h"

#include "core/logger/logger.h"
#include "core/math/math_utils.h"
#include "servermodel/config/game_options.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

#include <algorithm>

namespace quintfell {

FieldFocusManager::FieldFocusManager() : m_config(GameOptions::FIELD_FOCUS_CONFIG) {}

void FieldFocusManager::safeUpdateFocus(IFocusableFieldWidget* target) {
    if (target == m_focused.get())
        return;
    // m_focused is emptied before the call, so a resetFocus() made from within releaseFocus()
    // finds nothing selected and returns at once.
    if (const Ref<IFocusableFieldWidget> before = std::exchange(m_focused, nullptr))
        before->releaseFocus();

    std::optional<std::string> menu;
    std::optional<Rectangle> anchor;
    if (target && target->focusable()) {
        m_focused = target;
        menu = target->contextMenuOrNull();
        anchor = target->createContextMenuAnchorOrNull();
        if (menu && !anchor)
            Logger::warning("[FocusManager] context menu set but anchor is null: " + *menu);
        target->receiveFocus();
    }
    // The old menus must be closed before the new one is opened, because closeMenus() would close
    // that one too.
    closeMenus();
    if (menu && anchor)
        openMenu(*menu, *anchor);
}

void FieldFocusManager::refuseFocus(const IFieldWidget& widget) {
    if (m_focused.get() == &widget)
        resetFocus();
}

std::optional<Rectangle> FieldFocusManager::menuAnchor() const {
    const auto isOpen = [](const ContextWindow& menu) { return menu.window && !menu.window->closing(); };
    const auto open = std::ranges::find_if(m_menus, isOpen);
    return open != m_menus.end() ? std::optional(open->anchor) : std::nullopt;
}

// With a stage 1000 wide, a menu 300 wide at x = 750 ends at 1050 and so isn't in sight.
bool FieldFocusManager::hasMenuInSight() const {
    return std::ranges::any_of(m_menus, [this](const ContextWindow& menu) {
        if (!menu.window || menu.window->closing())
            return false;
        const double x = menu.window->rootNode().localToGlobal().x;
        return x >= 0 && x + menu.window->format().width() <= m_stage.width;
    });
}

// Each index is checked again, because closing a menu may move the focus and so change the list.
void FieldFocusManager::closeMenus() {
    // An entry is dropped only here, after its window is gone. The loop below merely asks the
    // windows to close, so their entries remain until a later call.
    std::erase_if(m_menus, [](const ContextWindow& menu) { return !menu.window; });
    for (std::size_t i = m_menus.size(); i-- > 0;)
        if (i < m_menus.size() && m_menus[i].window)
            m_menus[i].window->requestClose();
}

// The window is created unstarted, so that it is listed, arranged and attached before it starts.
// It is listed first, so that a callback during arrange() would already find it in m_menus.
void FieldFocusManager::openMenu(const std::string& id, const Rectangle& anchor) {
    const Ref<UIWindow> window = UIDispatcher::instance()->createWindow(id, {.start = false});
    if (!window)
        return;
    m_menus.push_back({window, anchor, window->setOnResUpdateCallBack([this] { placeMenus(); })});
    window->arrange();
    window->attachTo(m_popups);
    window->start();
}

void FieldFocusManager::onResize(Size stage, double zoom) {
    m_stage = stage;
    m_zoom = zoom;
    placeMenus();
}

void FieldFocusManager::scroll(Point scroll) {
    m_scroll = scroll;
    placeMenus();
}

void FieldFocusManager::placeMenus() {
    for (const ContextWindow& menu : m_menus)
        if (menu.window)
            place(*menu.window, menu.anchor);
}

// Places a menu on the side of the anchor that has more room. If even that side is too narrow, the menu covers a part
// of the anchor.
void FieldFocusManager::place(UIWindow& window, const Rectangle& anchor) const {
    // On a stage 1000 wide with a padding of 10, an anchor seen from 200 to 300 has its centre
    // left of the middle, so a menu 400 wide opens at 300. An anchor from 300 to 700 isn't left of
    // the middle: the menu would start at -100, is held at 10, and covers the anchor up to 410.
    const Rectangle seen = onStage(anchor);
    const Size size{window.format().width(), window.format().height()};
    const Constraints& padding = m_config->screenPadding;
    const double x = seen.x + seen.width / 2 < m_stage.width / 2
                         ? std::min(seen.right(), m_stage.width - padding.right - size.width)
                         : std::max(seen.x - size.width, padding.left);
    const double y = MathUtils::trimNumber(seen.y + (seen.height - size.height) / 2, padding.top,
                                           m_stage.height - padding.bottom - size.height);
    window.move(MathUtils::roundBy(x, 1), MathUtils::roundBy(y, 1));
}

// With a zoom of 0.5 and a scroll of 100, an anchor at x = 600 with a width of 200 is seen at 200
// with a width of 100.
Rectangle FieldFocusManager::onStage(const Rectangle& anchor) const {
    return {anchor.x * m_zoom - m_scroll.x, anchor.y * m_zoom - m_scroll.y, anchor.width * m_zoom,
            anchor.height * m_zoom};
}

} // namespace quintfell
