#pragma once

#include "core/serialization/value.h"
#include "tools/packer/content_tree.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

class Descriptions;

// A resource that is no picture of a page, ready to be packed.
struct Resource {
    static constexpr const char* EVERYWHERE = "common";

    // What a pack holds of it: nothing when the description is all, a text, or an asset {kind, data}.
    static Resource described(std::string id, Value description) { return {std::move(id), std::move(description), {}}; }
    static Resource asset(std::string id, std::string_view kind, Value::Bytes data);

    // A record of one of our own binary kinds, which packs hold compressed.
    static Resource record(std::string id, const Value::Bytes& record);

    std::string id;
    Value description;
    Value content;
    std::string locale = EVERYWHERE;
};

// What a reader may ask about the rest of the content.
struct ResourceContext {
    const ContentTree& tree;
    Descriptions& descriptions;

    // What is said about a picture; none when there is no such picture.
    std::function<Value(const std::string& id)> describePicture;
};

// The resources in one source, by the kind that its ending names. An unknown ending is a fault.
std::vector<Resource> readResources(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
