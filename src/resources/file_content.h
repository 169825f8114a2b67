#pragma once

#include "resources/res_handler.h"

namespace quintfell {

// A file that a pack carries unchanged, for whoever plays or registers it.
class FileContent : public ResContent {
public:
    explicit FileContent(Value bytes) : m_bytes(std::move(bytes)) {}

    const Value::Bytes& bytes() const { return m_bytes.bytes(); }

private:
    Value m_bytes; // shared with the pack
};

class SoundFile final : public FileContent {
    using FileContent::FileContent;
};

class FontFile final : public FileContent {
    using FileContent::FileContent;
};

// Data of no kind that the program knows.
class BinaryFile final : public FileContent {
    using FileContent::FileContent;
};

} // namespace quintfell
