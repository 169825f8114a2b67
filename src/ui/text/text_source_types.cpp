/*
 * Adds four creators of text sources to the factory. The two source classes are each registered
 * twice, and the only difference is the HTML flag that the creator captures and passes on with the
 * string from the archive.
 */
#include "ui/text/text_source_types.h"

#include "core/serialization/archive.h"
#include "display/text/text_source.h"

namespace quintfell {

// The key for a literal text is "resource" too.
template <class Source>
static TypeCreator textSourceCreator(bool isHtml) {
    return [isHtml](const Archive& archive) { return std::make_unique<Source>(archive.getString("resource"), isHtml); };
}

void registerTextSources(TypeFactory& factory) {
    factory.add("sourcetext/strloc", textSourceCreator<TextSourceResource>(false));
    factory.add("sourcetext/strlochtml", textSourceCreator<TextSourceResource>(true));
    factory.add("sourcetext/string", textSourceCreator<TextSourceString>(false));
    factory.add("sourcetext/stringhtml", textSourceCreator<TextSourceString>(true));
}

} // namespace quintfell
