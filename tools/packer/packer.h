#pragma once

#include "tools/packer/atlas_budget.h"
#include "tools/packer/content_tree.h"
#include "tools/packer/descriptions.h"
#include "tools/packer/pack_index.h"
#include "tools/packer/pack_settings.h"
#include "tools/packer/page_picture.h"
#include "tools/packer/resource.h"

#include <filesystem>
#include <map>
#include <set>
#include <string>

namespace quintfell {

// Turns the content into the files that the game reads. Revisions come from what is in a file, and a file that stays
// the same isn't written again. Drawing and encoding the pages is what takes time, so it is done only for packs whose
// sources changed since the last run.
class Packer {
public:
    // The game's files go to "client"; "work" keeps what the next run can use, and the source of the compiled-in pack.
    Packer(const std::filesystem::path& content, std::filesystem::path client, std::filesystem::path work);

    void run();

private:
    using Classes = std::map<std::string, ValueMap>; // resources of a library by "Embeds_" and the locale

    void checkDrawings() const;
    const PackSettings& packOf(const SourceFile& picture) const;
    void packPages(const PackSettings& pack);
    void addPage(const PackSettings& pack, int number, const Value& page);
    std::vector<std::vector<PagePicture>> drawPictures(const PackSettings& pack, ValueMap& sources);
    Value makePages(const PackSettings& pack);
    std::string fingerprint(const PackSettings& pack) const;

    void gatherLoosePictures();
    void gatherResources();
    void gather(const std::string& pack, const Resource& resource);
    void describe(const SourceFile& file, const Resource& resource);
    Value sourceOf(const SourceFile& file, const std::string& id) const;
    void addOtherNames();
    Value describeOnceMore(const std::string& id) const;
    void checkMentions() const;
    void packData(const PackSettings& pack);
    ValueMap withDescriptions(ValueMap resources) const;
    void writeCompiledIn(const Value::Bytes& data);

    ValueMap writePack(const std::string& name, const Value::Bytes& data);
    void removeOldPacks() const;

    std::filesystem::path m_content;
    std::filesystem::path m_client;
    std::filesystem::path m_work;
    ContentTree m_tree;
    PackPlan m_plan;
    SourceFile m_otherNames;
    DrawingStyles m_styles;
    Descriptions m_descriptions;
    PackIndex m_index;
    AtlasBudget m_budget;
    std::map<std::string, Classes> m_data; // of packs without pages
    std::set<std::filesystem::path> m_written;
};

} // namespace quintfell
