/*
 * Gives the factory the names under which descriptions ask for a text, an input field or a
 * scrolled text box.
 */
#include "ui/label/label_types.h"

#include "ui/label/ui_input.h"
#include "ui/label/ui_text.h"
#include "ui/label/ui_text_view.h"

namespace quintfell {

void registerLabelControls(TypeFactory& factory) {
    UIControlBase::registerType<UIText>(factory, "ui/text");
    UIControlBase::registerType<UIInput>(factory, "ui/input");
    UIControlBase::registerType<UITextView>(factory, "ui/textview");
}

} // namespace quintfell
