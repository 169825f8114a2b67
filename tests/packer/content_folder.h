#pragma once

#include "core/serialization/value.h"
#include "tests/support/temporary_folder.h"

#include <filesystem>
#include <map>
#include <string>

namespace quintfell {

// A small content folder for a test. It is packed, and read back in the way of the game.
class ContentFolder {
public:
    // Takes the files by their paths: {"ui/fish.svg", "<svg ..."}. Adds simple style sheets and a pack of each format.
    explicit ContentFolder(const std::map<std::string, std::string>& files);

    void write(const std::string& path, const std::string& text) const;
    void pack();

    // Packs the content and returns the error message without the path of the folder.
    std::string fault();

    const Value& index() const { return m_index; }

    Value description(const std::string& id) const { return m_index["desc"][id]["common"]; }

    // Returns the index entry of the pack that holds a resource.
    Value packOf(const std::string& id, const std::string& locale = "common") const;
    Value::Bytes fileOf(const std::string& id, const std::string& locale = "common") const;

    // Returns the unpacked data of an animation.
    Value::Bytes animation(const std::string& id) const;

    std::filesystem::path client() const { return m_root.path() / "client"; }
    std::filesystem::path work() const { return m_root.path() / "work"; }

private:
    TemporaryFolder m_root;
    Value m_index;
};

} // namespace quintfell
