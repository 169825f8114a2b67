#pragma once

#include "tools/packer/content_tree.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The settings of a pack, from the content's "packs.yaml".
struct PackSettings {
    // The kind of resources that a pack can contain.
    enum class Content { PICTURE, ANIMATION, OTHER };

    std::string name;
    std::string format;
    std::vector<std::string> holds; // the beginnings of the resource ids in this pack; empty for all ids
    double scale = 1;               // the number of pixels for one unit of a drawing
    bool preload = false;
    bool autoDisposed = false;
    std::string unload = "deny";
    std::vector<std::string> tags;
    std::string inside; // the compiled-in pack that contains the pages; empty if they are files

    bool canHold(std::string_view id, Content content) const;

    // True if the pictures are placed on pages. Otherwise each is a separate file in the pack.
    bool hasPages() const { return format == "atlas" || format == "atf" || format == "webp"; }
};

class PackPlan {
public:
    explicit PackPlan(const SourceFile& file);

    const std::string& path() const { return m_path; }
    const std::vector<PackSettings>& packs() const { return m_packs; }

    // Returns the first pack that can contain the resource. Throws a ContentFault if there is none.
    const PackSettings& packFor(const std::string& path, std::string_view id, PackSettings::Content content) const;

private:
    std::string m_path;
    std::vector<PackSettings> m_packs;
};

} // namespace quintfell
