#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

using CsvRecord = std::vector<std::string>;

// A table that was written as text: the first record is its header. A field in double quotes may hold commas, line
// breaks (which become CR LF) and, doubled, quotes. Blanks around a field go, and so do blank records. Nothing is
// refused: an open quote makes one field of the rest.
class CsvTable {
public:
    CsvTable() = default;
    explicit CsvTable(std::string_view text);

    const CsvRecord& header() const { return m_header; }
    const std::vector<CsvRecord>& records() const { return m_records; }
    bool headerHasValues() const { return !m_header.empty(); }
    bool dataHasValues() const { return !m_records.empty(); }

    const CsvRecord* getRecordSetOrNull(int index) const;

    // Behind the others, or where the index says.
    void addRecordSet(CsvRecord record, std::optional<std::size_t> index = {});

    // False when there was nothing to delete.
    bool deleteRecordSet(std::size_t start, int count = 1);

    // At how many places of the text the needle stands.
    static std::size_t StringUtilCount(std::string_view text, std::string_view needle);

private:
    CsvRecord m_header;
    std::vector<CsvRecord> m_records;
};

} // namespace quintfell
