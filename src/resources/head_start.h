#pragma once

#include "core/serialization/value.h"
#include "resources/decoded_page.h"

#include <future>
#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// Reads what every start needs first, the pack index and the first pages to preload, while there is no window yet:
// until the graphics driver is up, the program's own thread can do nothing else. Everything is handed out once, to the
// same classes that would otherwise read it then.
class HeadStart {
public:
    HeadStart() = delete;

    // For a client whose files lie in a folder of this machine.
    static void begin(const std::string& rootFolder);

    // None for any other root, and for an index that can't be read: the usual way finds out why.
    static std::optional<Value> takeIndex(const std::string& rootUrl);

    // Null when nobody has begun with that page. The result may have to be waited for, and is none when there is no
    // such file.
    using Page = std::shared_ptr<std::future<std::optional<DecodedPage>>>;
    static Page takePage(const std::string& path);

    // What nobody has taken by now isn't wanted.
    static void end();
};

} // namespace quintfell
