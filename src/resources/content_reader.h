#pragma once

#include "resources/res_handler.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace quintfell {

// Reads one kind of binary resource, which is recognised by its first bytes. The library that defines the kind
// registers the reader when the program starts, as registerDisplayReaders() does.
struct ContentReader {
    std::string className; // only for the log
    std::string signature;

    // Gets the whole unpacked resource including the signature. Throws DataError. May be called on any thread.
    std::function<std::shared_ptr<const ResContent>(std::span<const std::uint8_t> data)> read;
};

void addContentReader(ContentReader reader);

// Reads an unpacked resource with the reader for its kind. If the kind is unknown or the data is invalid, logs an error
// and returns the data as a BinaryFile.
std::shared_ptr<const ResContent> readContent(std::string_view resourceName, Value::Bytes data);

// Like readContent(), for a resource that is still packed, and on any thread. If it can't be read, returns null without
// logging that.
std::shared_ptr<const ResContent> tryReadPacked(std::span<const std::uint8_t> packed);

} // namespace quintfell
