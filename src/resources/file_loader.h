#pragma once

#include "core/events/subscription.h"
#include "core/serialization/value.h"
#include "core/text/path_utils.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

struct LoadedFile {
    Value data; // the bytes of the file
    std::string error;

    bool ok() const { return error.empty(); }
    std::string_view text() const;
};

using FileDone = std::function<void(const LoadedFile&)>;
using FileProgress = std::function<void(std::int64_t loaded, std::int64_t total)>; // total is 0 while it is unknown

// Loads a local file by its path, or a file from a web server by its address. Calls `done` once, but only later.
[[nodiscard]] Subscription loadFile(const std::string& location, FileDone done, FileProgress progress = {});

} // namespace quintfell
