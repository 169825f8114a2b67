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

InetAddr InetAddr::safeConvert(std::string_view host, std::string_view port, const InetAddr& otherwise) {
    const InetAddr address{std::string(host), StringUtils::safeParseInt(port, 0)};
    return address.isValid() ? address : otherwise;
}

std::string InetAddr::toString() const {
    return isValid() ? concat(host, ':', port) : "unknown";
}

} // namespace quintfell
