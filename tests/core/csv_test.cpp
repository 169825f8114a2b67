#include "core/text/csv.h"

#include <gmock/gmock.h>

namespace quintfell {

TEST(Csv, ReadsQuotedFieldsAndDropsBlankRecords) {
    const struct {
        const char* text;
        std::vector<CsvRecord> records;
    } cases[] = {
        {"name,text\r\na, Hello \r\n  \r\nb,\r\n \t", {{"name", "text"}, {"a", "Hello"}, {"b", ""}}},
        {"a,\"one, \"\"two\"\"\nthree\" ,c\nd", {{"a", "one, \"two\"\r\nthree", "c"}, {"d"}}},
        {"a, \"not enclosed\"", {{"a", "\"not enclosed\""}}},
        {"a,\"", {{"a", ""}}},
        {"a,\"open\nb,c", {{"a", "open\r\nb,c"}}},
        {"", {}},
    };
    for (const auto& [text, records] : cases)
        EXPECT_EQ(readCsv(text), records) << text;
}

} // namespace quintfell
