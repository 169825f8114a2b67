#pragma once

#include "core/serialization/value.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// One file of the content. Its resource is named after its place: ui/icon/fish.svg makes ui_icon_fish. What stands
// behind the first dot of the name is the ending, which tells what the file holds. The folder of a theme is no part of
// the name: themes/shop/window_shop.yaml makes window_shop.
struct SourceFile {
    std::string path;   // for messages
    std::string folder; // the id that the folder gives: ui_icon
    std::string id;
    std::string ending;
    std::string data;

    static SourceFile read(const std::filesystem::path& root, const std::filesystem::path& file);
};

// All sources, in the order of their names, with what the "_.yaml" of each folder says about the files beside it.
class ContentTree {
public:
    explicit ContentTree(const std::filesystem::path& root);

    const std::vector<SourceFile>& files() const { return m_files; }
    const SourceFile* find(std::string_view id, std::string_view ending) const;

    // The description of a file: its entry in the "_.yaml" beside it, or an empty map.
    Value description(const SourceFile& file) const;

private:
    void readDescriptions(const SourceFile& file);

    std::vector<SourceFile> m_files;
    std::map<std::string, Value> m_descriptions; // by resource id
};

} // namespace quintfell
