#include "core/text/csv.h"

#include "core/text/string_utils.h"

namespace quintfell {

static std::string finishField(std::string_view raw) {
    std::string_view text = StringUtils::trim(raw);
    if (raw.starts_with('"')) {
        text.remove_prefix(1);
        if (text.ends_with('"'))
            text.remove_suffix(1);
    }
    std::string field;
    for (std::size_t i = 0; i < text.size(); ++i) {
        field += text[i];
        const bool isDoubled = text.substr(i, 2) == "\"\"";
        i += isDoubled ? 1 : 0;
    }
    return field;
}

std::vector<CsvRecord> readCsv(std::string_view text) {
    std::vector<CsvRecord> records;
    CsvRecord record;
    std::string field;
    bool isQuoted = false;
    const auto endRecord = [&] {
        const bool isBlank = record.empty() && StringUtils::trim(field).empty();
        if (!isBlank) {
            record.push_back(finishField(field));
            records.push_back(std::move(record));
        }
        record.clear();
        field.clear();
    };
    for (const char character : text) {
        if (character == '"')
            isQuoted = !isQuoted;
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
    endRecord();
    return records;
}

} // namespace quintfell
