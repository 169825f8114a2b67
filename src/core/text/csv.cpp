/*
 * Reads CSV text into a header and a list of records that can be edited. readCsv() goes through
 * the text once, tracking whether it is inside quotes, and hands each raw field, quotes included,
 * to finishField() for cleaning. The constructor then takes the first record out as the header, so
 * index 0 is the first record of data.
 */
#include "core/text/csv.h"

#include "core/text/string_utils.h"

#include <algorithm>
#include <iterator>

namespace quintfell {

static std::string finishField(std::string_view raw) {
    // Trimming comes before the quotes are removed, so blanks inside the quotes survive.
    std::string_view text = StringUtils::trim(raw);
    if (raw.starts_with('"')) {
        text.remove_prefix(1);
        if (text.ends_with('"'))
            text.remove_suffix(1);
    }
    std::string field;
    for (std::size_t i = 0; i < text.size(); ++i) {
        field += text[i];
        // Skips the second quote of a pair: the raw field "say ""hi""" ends as say "hi".
        const bool isDoubled = text.substr(i, 2) == "\"\"";
        i += isDoubled ? 1 : 0;
    }
    return field;
}

static std::vector<CsvRecord> readCsv(std::string_view text) {
    std::vector<CsvRecord> records;
    CsvRecord record;
    std::string field;
    bool isQuoted = false;
    const auto endRecord = [&] {
        // A line with a comma is never blank, since the comma has already put a field into the
        // record.
        const bool isBlank = record.empty() && StringUtils::trim(field).empty();
        if (!isBlank) {
            record.push_back(finishField(field));
            records.push_back(std::move(record));
        }
        record.clear();
        field.clear();
    };
    for (const char character : text) {
        // A doubled quote flips this twice and so leaves the state as it was.
        if (character == '"')
            isQuoted = !isQuoted;
        // Dropping each CR here lets LF and CR LF files give the same result, as a quoted line
        // break gets its CR back below.
        if (character == '\r')
            continue;
        if (character == '\n' && !isQuoted) {
            endRecord();
        } else if (character == ',' && !isQuoted) {
            record.push_back(finishField(field));
            field.clear();
        } else if (character == '\n') {
            field += "\r\n";
        } else {
            field += character;
        }
    }
    // The last line may lack a line break. If it had one, the field is empty and nothing is added.
    endRecord();
    return records;
}

CsvTable::CsvTable(std::string_view text) : m_records(readCsv(text)) {
    if (m_records.empty())
        return;
    m_header = std::move(m_records.front());
    m_records.erase(m_records.begin());
}

const CsvRecord* CsvTable::getRecordSetOrNull(int index) const {
    return index >= 0 && index < std::ssize(m_records) ? &m_records[index] : nullptr;
}

void CsvTable::addRecordSet(CsvRecord record, std::optional<std::size_t> index) {
    // An index beyond the end appends the record.
    const std::size_t place = std::min(index.value_or(m_records.size()), m_records.size());
    m_records.insert(m_records.begin() + static_cast<std::ptrdiff_t>(place), std::move(record));
}

bool CsvTable::deleteRecordSet(std::size_t start, int count) {
    if (start >= m_records.size() || count <= 0)
        return false;
    const auto first = m_records.begin() + static_cast<std::ptrdiff_t>(start);
    // The count is cut to the records that remain.
    m_records.erase(first, first + std::min<std::ptrdiff_t>(count, m_records.end() - first));
    return true;
}

std::size_t CsvTable::StringUtilCount(std::string_view text, std::string_view needle) {
    std::size_t count = 0;
    // Moving on by one character also counts overlapping matches: "aaa" contains "aa" twice.
    for (std::size_t at = text.find(needle); at != std::string_view::npos; at = text.find(needle, at + 1))
        ++count;
    return count;
}

} // namespace quintfell
