#pragma once

#include "core/serialization/value.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A file of the content. Its path gives the name of the resource: ui/icon/fish.svg becomes ui_icon_fish. The folder of
// a theme isn't part of the name: themes/shop/window_shop.yaml becomes window_shop. The ending begins with the first
// dot of the file's name and tells the kind of content.
struct SourceFile {
    std::string path;   // the path on this computer
    std::string folder; // the id of the folder, such as ui_icon
    std::string id;
    std::string ending;
    std::string data;

    static SourceFile read(const std::filesystem::path& root, const std::filesystem::path& file);
};

// All sources in the folders of the content, sorted by path, with their descriptions from the file "_.yaml" in each
// folder. Files that stand directly in the content folder, such as packs.yaml, are left out.
class ContentTree {
public:
    explicit ContentTree(const std::filesystem::path& root);

    const std::vector<SourceFile>& files() const { return m_files; }
    const SourceFile* find(std::string_view id, std::string_view ending) const;

    // Returns the description of a file, which is its entry in the "_.yaml" of its folder, or an empty map.
    Value description(const SourceFile& file) const;

private:
    void readDescriptions(const SourceFile& file);

    std::vector<SourceFile> m_files;
    std::map<std::string, Value> m_descriptions; // the keys are resource ids
};

} // namespace quintfell
