#pragma once

namespace quintfell {

class TypeFactory;

// The controls that tie a window to something outside its own tree.
void registerEmbeddingControls(TypeFactory& factory);

} // namespace quintfell
