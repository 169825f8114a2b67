#pragma once

#include "core/serialization/value.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// One line of the list of loose files: "path|symbol|symbol:location". The path names the resource:
// "gfx/ui/icons/cat.png" is ui_icons_cat, the topmost folder being no part of the name. The symbols are resources
// inside the file. The location is where the file lies, if not at its path.
class RawEntry {
public:
    explicit RawEntry(std::string_view text, std::string_view folder = {});

    const std::string& path() const { return m_path; }
    const std::vector<std::string>& symbols() const { return m_symbols; }
    const std::string& location() const { return m_location; }

    // A folder or a YAML file: it brings nothing but descriptions.
    bool isDescription() const { return m_path.ends_with('/') || m_path.ends_with(".yaml"); }

    // The name of the resource itself, or of one inside it.
    std::string resourceName(std::string_view part = {}) const;

    // Where the descriptions of the files of its folder lie.
    std::string descFileName() const;

    // What the description file says about the resource, or about a part of it; none when it says nothing.
    std::optional<Value> description(const Value& file, std::string_view part = {}) const;

private:
    std::string m_path;
    std::vector<std::string> m_symbols;
    std::string m_location;
    std::vector<std::string> m_folder; // without the topmost one
    std::string m_name;                // none for a description
};

} // namespace quintfell
