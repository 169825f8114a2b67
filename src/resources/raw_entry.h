#pragma once

#include "core/serialization/value.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// One line of the list of loose files: "path|symbol|symbol:location". The path gives the name of the resource:
// "gfx/ui/icons/cat.png" is ui_icons_cat, without the first folder. The symbols are resources inside the file. The
// location is the file's real place, if that isn't its path.
class RawEntry {
public:
    explicit RawEntry(std::string_view text, std::string_view folder = {});

    const std::string& path() const { return m_path; }
    const std::vector<std::string>& symbols() const { return m_symbols; }
    const std::string& location() const { return m_location; }

    // True for a folder or a YAML file. These bring only descriptions.
    bool isDescription() const { return m_path.ends_with('/') || m_path.ends_with(".yaml"); }

    // Returns the name of the resource, or of a part inside it.
    std::string resourceName(std::string_view part = {}) const;

    // Returns the location of the file with the entry's description: the entry itself if it is a YAML file, or else
    // "_.yaml" in its folder.
    std::string descFileName() const;

    // Returns what the description file says about the resource or a part of it, or nothing if it has no such part.
    std::optional<Value> description(const Value& file, std::string_view part = {}) const;

private:
    std::string m_path;
    std::vector<std::string> m_symbols;
    std::string m_location;
    std::vector<std::string> m_folder; // without the first folder of the path
    std::string m_name;                // empty for a description
};

} // namespace quintfell
