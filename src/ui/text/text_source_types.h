#pragma once

namespace quintfell {

class TypeFactory;

// The group "sourcetext/", by which a description says where the text of a label comes from.
void registerTextSources(TypeFactory& factory);

} // namespace quintfell
