#pragma once

#include "resources/res_handler.h"

#include <string_view>

namespace quintfell {

// Knows every resource of the program by name.
class ResPackManager {
public:
    // A name that the index doesn't know is logged, and gives a handle that is never available. Handles live as long as
    // the program.
    static IResHandler& getHandler(std::string_view name);

    // The same, but no name at all gives a handle that is always available and empty.
    static IResHandler& getHandlerOrEmpty(std::string_view name);
};

} // namespace quintfell
