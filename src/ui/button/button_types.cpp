/*
 * Ties the type names of the four tap controls to their classes, so that a layout can ask the
 * factory for them by name.
 */
#include "ui/button/button_types.h"

#include "ui/button/ui_button.h"
#include "ui/button/ui_checkbox.h"
#include "ui/button/ui_click_zone.h"
#include "ui/button/ui_node_button.h"

namespace quintfell {

void registerButtonTypes(TypeFactory& factory) {
    UIControlBase::registerType<UIButton>(factory, "ui/button");
    UIControlBase::registerType<UINodeButton>(factory, "ui/nodebutton");
    UIControlBase::registerType<UICheckbox>(factory, "ui/checkbox");
    UIControlBase::registerType<UIClickZone>(factory, "ui/clickzone");
}

} // namespace quintfell
