#pragma once

#include "resources/res_handler.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace quintfell {

// Reads one kind of binary resource, which it knows by its first bytes. Whoever owns such a kind registers its reader
// when the program starts:
//
//     addContentReader({"SkeletonAnimationDesc", std::string("\0\0\2\xAD", 4), readSkeletonAnimation});
struct ContentReader {
    std::string className; // for the log
    std::string signature;

    // Gets the whole unpacked resource, signature included. Throws DataError. Is called on any thread.
    std::function<std::shared_ptr<const ResContent>(std::span<const std::uint8_t> data)> read;
};

void addContentReader(ContentReader reader);

// What the reader of its kind makes of an unpacked resource. Data that nobody knows or that can't be read stays a
// BinaryFile, with an error in the log.
std::shared_ptr<const ResContent> readContent(std::string_view resourceName, Value::Bytes data);

// The same for a resource as it lies in a pack, and on any thread. Null, without a word, for all that is not sound.
std::shared_ptr<const ResContent> tryReadPacked(std::span<const std::uint8_t> packed);

} // namespace quintfell
