#pragma once

#include "tools/packer/content_tree.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A pack of the game as the content's "packs.yaml" plans it.
struct PackSettings {
    // What a pack of one kind can hold.
    enum class Content { PICTURE, ANIMATION, OTHER };

    std::string name;
    std::string format;
    std::vector<std::string> holds; // beginnings of resource ids; none for all
    double scale = 1;               // pixels for each unit of a drawing
    bool preload = false;
    bool autoDisposed = false;
    std::string unload = "deny";
    std::vector<std::string> tags;
    std::string inside; // the compiled-in pack that carries its pages; none when they are files

    bool canHold(std::string_view id, Content content) const;

    // Its pictures are laid out on pages; otherwise each is a file of its own within the pack.
    bool hasPages() const { return format == "atlas" || format == "atf" || format == "webp"; }
};

class PackPlan {
public:
    explicit PackPlan(const SourceFile& file);

    const std::string& path() const { return m_path; }
    const std::vector<PackSettings>& packs() const { return m_packs; }

    // The first pack that can hold it. That there is none is a fault.
    const PackSettings& packFor(const std::string& path, std::string_view id, PackSettings::Content content) const;

private:
    std::string m_path;
    std::vector<PackSettings> m_packs;
};

} // namespace quintfell
