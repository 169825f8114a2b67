#pragma once

#include "core/serialization/value.h"
#include "resources/decoded_page.h"

#include <future>
#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// Reads the pack index and the first pages to preload on other threads while the window is being opened. The program's
// own thread has to wait for the graphics driver during that time. Each result is handed out once, to the class that
// would otherwise read the file itself.
class HeadStart {
public:
    HeadStart() = delete;

    // Starts reading. The root must be a local folder.
    static void begin(const std::string& rootFolder);

    // Returns nothing for another root or an unreadable index. The normal load then reports the error.
    static std::optional<Value> takeIndex(const std::string& rootUrl);

    // A page that is being read. The pointer is null if reading it wasn't started. The result may not be ready yet, and
    // is empty if there is no such file.
    using Page = std::shared_ptr<std::future<std::optional<DecodedPage>>>;
    static Page takePage(const std::string& path);

    // Drops all results that weren't taken.
    static void end();
};

} // namespace quintfell
