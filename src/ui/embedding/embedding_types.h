#pragma once

namespace quintfell {

class TypeFactory;

// Registers the controls that connect a window with something outside its own tree.
void registerEmbeddingControls(TypeFactory& factory);

} // namespace quintfell
