#pragma once

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

using UrlVariables = std::map<std::string, std::string, std::less<>>;

// Writes "name=value&name=value", the form used in the query of an address and in the body of a web form.
std::string writeUrlVariables(const UrlVariables& variables);

// Reads the form that writeUrlVariables() writes. If a name occurs twice, the last value counts. Throws DataError for a
// part without a "=".
UrlVariables readUrlVariables(std::string_view text);

// Decodes codes such as "%41", which is "A". A "%" that doesn't begin a code is kept.
std::string percentDecoded(std::string_view text);

} // namespace quintfell
