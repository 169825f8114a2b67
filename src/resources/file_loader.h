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
    Value data; // bytes
    std::string error;

    bool ok() const { return error.empty(); }
    std::string_view text() const;
};

using FileDone = std::function<void(const LoadedFile&)>;
using FileProgress = std::function<void(std::int64_t loaded, std::int64_t total)>; // total is 0 while unknown

// Loads a file of this machine, by its path, or of a web server. Done is called once, never inside this call.
[[nodiscard]] Subscription loadFile(const std::string& location, FileDone done, FileProgress progress = {});

} // namespace quintfell
