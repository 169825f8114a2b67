#pragma once

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

using UrlVariables = std::map<std::string, std::string, std::less<>>;

// "name=value&name=value", as an address carries it behind its "?" and a form in its body.
std::string writeUrlVariables(const UrlVariables& variables);

// Of equal names the last one counts. Throws DataError for a part without a "=".
UrlVariables readUrlVariables(std::string_view text);

// "%41" is "A". A "%" that begins no code stays.
std::string percentDecoded(std::string_view text);

} // namespace quintfell
