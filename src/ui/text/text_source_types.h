#pragma once

namespace quintfell {

class TypeFactory;

// Registers the group "sourcetext/". With these types a description names the source of a label's text.
void registerTextSources(TypeFactory& factory);

} // namespace quintfell
