/*
 * Ties the type names of the picture controls to the classes that implement them, in the factory
 * it is given.
 */
#include "ui/picture/picture_types.h"

#include "ui/picture/ui_external_image.h"
#include "ui/picture/ui_image.h"
#include "ui/picture/ui_progress.h"
#include "ui/picture/ui_showcase.h"
#include "ui/picture/ui_skeleton.h"

namespace quintfell {

void registerPictureControls(TypeFactory& factory) {
    UIControlBase::registerType<UIImage>(factory, "ui/image");
    UIControlBase::registerType<UIProgress>(factory, "ui/progress");
    UIControlBase::registerType<UIShowcase>(factory, "ui/showcase");
    UIControlBase::registerType<UIExternalImage>(factory, "ui/externalimage");
    // UIAvatar has no header of its own; it comes with ui_external_image.h.
    UIControlBase::registerType<UIAvatar>(factory, "ui/avatar");
    // Here the name differs from the class: "ui/spine" makes a UISkeleton.
    UIControlBase::registerType<UISkeleton>(factory, "ui/spine");
}

} // namespace quintfell
