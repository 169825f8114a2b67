#pragma once

#include "core/serialization/value.h"
#include "tools/packer/content_tree.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

class Descriptions;

// A resource that is ready to be packed.
struct Resource {
    static constexpr const char* EVERYWHERE = "common";

    // Makes a resource that consists only of its description.
    static Resource described(std::string id, Value description) { return {std::move(id), std::move(description), {}}; }

    static Resource asset(std::string id, std::string_view kind, Value::Bytes data);

    // Makes a resource with a binary record of our own formats, which is compressed in the pack.
    static Resource record(std::string id, const Value::Bytes& record);

    std::string id;
    Value description;
    Value content; // the data in the pack: a null value, a text, or an asset {kind, data}
    std::string locale = EVERYWHERE;
};

// Gives the readers access to the rest of the content.
struct ResourceContext {
    const ContentTree& tree;
    Descriptions& descriptions;

    // Returns the description of a picture, or a null value if there is no such picture.
    std::function<Value(const std::string& id)> describePicture;
};

// Reads the resources of a source file with the reader for its ending. Throws a ContentFault for an unknown ending.
std::vector<Resource> readResources(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
