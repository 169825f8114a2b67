/*
 * Checks a path in its decoded form, with backslashes as slashes.
 */
#include "resources/client_path.h"

#include "core/text/url_variables.h"

#include <algorithm>
#include <string>

namespace quintfell {

bool isClientPath(std::string_view path) {
    std::string plain = percentDecoded(path);
    std::ranges::replace(plain, '\\', '/');
    // The added slashes make ".." match at either end as well, while "a..b" still passes.
    const bool goesUp = ("/" + plain + "/").find("/../") != std::string::npos;
    const bool isPlain = plain.find_first_of(std::string_view("\0:", 2)) == std::string::npos;
    return !plain.empty() && plain.front() != '/' && !goesUp && isPlain;
}

} // namespace quintfell
