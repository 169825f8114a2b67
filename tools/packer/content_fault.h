#pragma once

#include "core/text/concat.h"

#include <stdexcept>
#include <string_view>

namespace quintfell {

// A fault in the content, which stops the packer. The message has the form of a compiler's, so that editors can jump to
// the line. Line 0 means the whole file.
class ContentFault : public std::runtime_error {
public:
    ContentFault(std::string_view file, int line, std::string_view reason)
        : std::runtime_error(line > 0 ? concat(file, ":", line, ": ", reason) : concat(file, ": ", reason)) {}
};

} // namespace quintfell
