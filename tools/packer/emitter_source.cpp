#include "tools/packer/emitter_source.h"

#include "core/serialization/byte_writer.h"
#include "tools/packer/content_fault.h"

#include <pugixml.hpp>

#include <algorithm>

namespace quintfell {

std::vector<Resource> readEmitter(const SourceFile& file, const ResourceContext&) {
    const auto lineAt = [&](std::ptrdiff_t offset) {
        return static_cast<int>(std::count(file.data.begin(), file.data.begin() + offset, '\n')) + 1;
    };
    pugi::xml_document document;
    const auto result = document.load_buffer(file.data.data(), file.data.size());
    if (!result)
        throw ContentFault(file.path, lineAt(result.offset), result.description());
    const pugi::xml_node root = document.document_element();
    if (std::string_view(root.name()) != "particleEmitterConfig")
        throw ContentFault(file.path, lineAt(root.offset_debug()), "an emitter begins with particleEmitterConfig");

    ByteWriter record;
    for (const char letter : {'P', 'E', 'X'})
        record.u8(static_cast<std::uint8_t>(letter));
    record.shortText(file.data);
    return {Resource::record(file.id, record.data)};
}

} // namespace quintfell
