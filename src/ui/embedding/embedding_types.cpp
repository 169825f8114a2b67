/*
 * Binds four "ui/" names to their control classes, so that the factory can create each one from an
 * archive and call its begin() before handing it over.
 */
#include "ui/embedding/embedding_types.h"

#include "ui/embedding/ui_anchor.h"
#include "ui/embedding/ui_composite.h"
#include "ui/embedding/ui_element.h"
#include "ui/embedding/ui_placeholder.h"

namespace quintfell {

void registerEmbeddingControls(TypeFactory& factory) {
    UIControlBase::registerType<UIAnchor>(factory, "ui/anchor");
    UIControlBase::registerType<UIPlaceholder>(factory, "ui/placeholder");
    UIControlBase::registerType<UIComposite>(factory, "ui/composite");
    UIControlBase::registerType<UIElement>(factory, "ui/element");
}

} // namespace quintfell
