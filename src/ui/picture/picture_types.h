#pragma once

namespace quintfell {

class TypeFactory;

// Registers the controls that show a picture or an animation.
void registerPictureControls(TypeFactory& factory);

} // namespace quintfell
