#include "resources/client_path.h"

#include <algorithm>
#include <charconv>
#include <string>

namespace quintfell {

static std::string percentDecoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        const std::string_view digits = text.substr(i).substr(1, 2);
        const char* end = digits.data() + digits.size();
        const bool isCode =
            text[i] == '%' && digits.size() == 2 && std::from_chars(digits.data(), end, code, 16).ptr == end;
        decoded += isCode ? static_cast<char>(code) : text[i];
        i += isCode ? 2 : 0;
    }
    return decoded;
}

bool isClientPath(std::string_view path) {
    std::string plain = percentDecoded(path);
    std::ranges::replace(plain, '\\', '/');
    const bool goesUp = ("/" + plain + "/").find("/../") != std::string::npos;
    const bool isPlain = plain.find_first_of(std::string_view("\0:", 2)) == std::string::npos;
    return !plain.empty() && plain.front() != '/' && !goesUp && isPlain;
}

} // namespace quintfell
