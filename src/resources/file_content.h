#pragma once

#include "resources/res_handler.h"

namespace quintfell {

// A file that a pack contains unchanged, such as a sound or a font.
class FileContent : public ResContent {
public:
    explicit FileContent(Value bytes) : m_bytes(std::move(bytes)) {}

    const Value::Bytes& bytes() const { return m_bytes.bytes(); }

private:
    Value m_bytes; // shares its memory with the pack
};

class SoundFile final : public FileContent {
    using FileContent::FileContent;
};

class FontFile final : public FileContent {
    using FileContent::FileContent;
};

// Data that is kept as it is: its kind is unknown, it is invalid, or it is a whole library that was loaded as a loose
// file.
class BinaryFile final : public FileContent {
    using FileContent::FileContent;
};

} // namespace quintfell
