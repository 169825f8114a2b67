#pragma once

#include "core/serialization/value.h"
#include "tests/support/temporary_folder.h"

#include <filesystem>
#include <map>
#include <string>

namespace quintfell {

// A small content of its own for each test, packed and read back the way the game does it.
class ContentFolder {
public:
    // By path: {"ui/fish.svg", "<svg ..."}. Plain style sheets and one pack of each format come with it.
    explicit ContentFolder(const std::map<std::string, std::string>& files);

    void write(const std::string& path, const std::string& text) const;
    void pack();

    // What packing complains about, without the way to the folder.
    std::string fault();

    const Value& index() const { return m_index; }

    Value description(const std::string& id) const { return m_index["desc"][id]["common"]; }

    // The record of the pack that holds a resource.
    Value packOf(const std::string& id, const std::string& locale = "common") const;
    Value::Bytes fileOf(const std::string& id, const std::string& locale = "common") const;

    // The unpacked record of an animation.
    Value::Bytes animation(const std::string& id) const;

    std::filesystem::path client() const { return m_root.path() / "client"; }
    std::filesystem::path work() const { return m_root.path() / "work"; }

private:
    TemporaryFolder m_root;
    Value m_index;
};

} // namespace quintfell
