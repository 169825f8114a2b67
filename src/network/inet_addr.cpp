#include "network/inet_addr.h"

#include "core/text/concat.h"
#include "core/text/string_utils.h"

#include <algorithm>

namespace quintfell {

InetAddr InetAddr::safeParse(std::string_view text, const InetAddr& otherwise) {
    const std::size_t colon = text.find(':');
    if (colon == std::string_view::npos)
        return {std::string(text), otherwise.port};
    if (std::ranges::count(text, ':') > 1)
        return otherwise;
    return {std::string(text.substr(0, colon)), StringUtils::safeParseInt(text.substr(colon + 1), otherwise.port)};
}

std::string InetAddr::toString() const {
    return isValid() ? concat(host, ':', port) : "unknown";
}

} // namespace quintfell
