#pragma once

namespace quintfell {

class TypeFactory;

// The controls that show or take a text.
void registerLabelControls(TypeFactory& factory);

} // namespace quintfell
