/*
 * Chooses a reader by the first bytes of the data. Both reading functions use findReader(), but
 * readContent() falls back to a BinaryFile, while tryReadPacked() inflates first and returns null
 * on failure. The list has no lock, so all readers must be registered before other threads start
 * to read.
 */
#include "resources/content_reader.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/deflate.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "resources/file_content.h"

#include <algorithm>
#include <vector>

namespace quintfell {

static std::vector<ContentReader>& readers() {
    static std::vector<ContentReader> registered;
    return registered;
}

void addContentReader(ContentReader reader) {
    readers().push_back(std::move(reader));
}

// The first match in order of registration wins, so a longer signature must be registered before
// one that is its beginning. The pointer is valid until the next addContentReader(), which may
// move the elements.
static const ContentReader* findReader(const Value::Bytes& data) {
    const std::string_view text = textOf(data);
    const auto knows = [&](const ContentReader& reader) { return text.starts_with(reader.signature); };
    const auto reader = std::find_if(readers().begin(), readers().end(), knows);
    return reader == readers().end() ? nullptr : &*reader;
}

std::shared_ptr<const ResContent> readContent(std::string_view resourceName, Value::Bytes data) {
    const ContentReader* reader = findReader(data);
    if (!reader) {
        Logger::error(concat("[ResHandler][ByteArray with unknown signature] ", resourceName));
        return std::make_shared<BinaryFile>(std::move(data));
    }
    try {
        // The reader only gets a view, so the bytes are still there for the BinaryFile if it
        // throws.
        return reader->read(data);
    } catch (const DataError& fault) {
        Logger::error(concat("[ResHandler][broken resource with ", reader->className, " signature] ", resourceName,
                             ": ", fault.what()));
        return std::make_shared<BinaryFile>(std::move(data));
    }
}

std::shared_ptr<const ResContent> tryReadPacked(std::span<const std::uint8_t> packed) {
    try {
        const Value::Bytes data = inflate(packed);
        const ContentReader* reader = findReader(data);
        return reader ? reader->read(data) : nullptr;
    } catch (const DataError&) {
        return nullptr;
    }
}

} // namespace quintfell
