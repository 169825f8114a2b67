#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

using CsvRecord = std::vector<std::string>;

// The records of a table, the header being the first. A field in double quotes may hold commas, line breaks (which
// become CR LF) and, doubled, quotes. Blanks around a field go, and so do blank records. Nothing is refused: an open
// quote makes one field of the rest.
std::vector<CsvRecord> readCsv(std::string_view text);

} // namespace quintfell
