/*
 * Checks that CSV text is split into a header and records, and that records can be added, removed
 * and looked up by index.
 */
#include "core/text/csv.h"

#include <gmock/gmock.h>

namespace quintfell {

TEST(Csv, ReadsQuotedFieldsAndDropsBlankRecords) {
    // Blanks around plain fields are dropped, a quote encloses a field only as its first
    // character, and line feeds inside quotes become CRLF.
    const struct {
        const char* text;
        CsvRecord header;
        std::vector<CsvRecord> records;
    } cases[] = {
        {"name,text\r\na, Hello \r\n  \r\nb,\r\n \t", {"name", "text"}, {{"a", "Hello"}, {"b", ""}}},
        {"a,\"one, \"\"two\"\"\nthree\" ,c\nd", {"a", "one, \"two\"\r\nthree", "c"}, {{"d"}}},
        {"a, \"not enclosed\"", {"a", "\"not enclosed\""}, {}},
        {"a,\"", {"a", ""}, {}},
        {"a,\"open\nb,c", {"a", "open\r\nb,c"}, {}},
        {"", {}, {}},
    };
    for (const auto& [text, header, records] : cases) {
        const CsvTable table(text);
        EXPECT_EQ(table.header(), header) << text;
        EXPECT_EQ(table.records(), records) << text;
    }
}

TEST(Csv, RecordsCanBeAddedAndDeleted) {
    CsvTable table("name\na\nb\nc");
    table.addRecordSet({"d"});
    table.addRecordSet({"first"}, 0);
    // Index 3 holds c, with d behind it; a count of 7 reaches past the end and removes just these
    // two.
    EXPECT_TRUE(table.deleteRecordSet(3, 7));
    EXPECT_FALSE(table.deleteRecordSet(3));
    EXPECT_FALSE(table.deleteRecordSet(0, 0));
    EXPECT_EQ(table.records(), (std::vector<CsvRecord>{{"first"}, {"a"}, {"b"}}));
    EXPECT_EQ(*table.getRecordSetOrNull(2), CsvRecord{"b"});
    EXPECT_EQ(table.getRecordSetOrNull(3), nullptr);
    // Matches may overlap, here at 0 and at 1.
    EXPECT_EQ(CsvTable::StringUtilCount("aaab", "aa"), 2);
}

} // namespace quintfell
