#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

using CsvRecord = std::vector<std::string>;

// Reads a table in the CSV format. The first record is the header. A field in double quotes may contain commas, line
// breaks (which become CR LF) and doubled quotes. If a blank precedes the opening quote, the quotes stay in the text.
// Blanks around a field and empty records are dropped. No text is refused: an unclosed quote makes one field of the
// rest.
class CsvTable {
public:
    CsvTable() = default;
    explicit CsvTable(std::string_view text);

    const CsvRecord& header() const { return m_header; }
    const std::vector<CsvRecord>& records() const { return m_records; }
    bool headerHasValues() const { return !m_header.empty(); }
    bool dataHasValues() const { return !m_records.empty(); }

    const CsvRecord* getRecordSetOrNull(int index) const;

    // Adds a record at the index, or else at the end.
    void addRecordSet(CsvRecord record, std::optional<std::size_t> index = {});

    // Returns false if there was nothing to delete.
    bool deleteRecordSet(std::size_t start, int count = 1);

    // Counts how often the text contains the needle.
    static std::size_t StringUtilCount(std::string_view text, std::string_view needle);

private:
    CsvRecord m_header;
    std::vector<CsvRecord> m_records;
};

} // namespace quintfell
