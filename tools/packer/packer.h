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

// Converts the content to the files that the game reads. The revision of a file depends on its content, and unchanged
// files aren't written again. Drawing and encoding pages takes most of the time, so that is only done for packs whose
// sources have changed since the last run.
class Packer {
public:
    // `client` is the folder for the game's files. `work` is for data that the next run can reuse, and for the source
    // of the compiled-in pack.
    Packer(const std::filesystem::path& content, std::filesystem::path client, std::filesystem::path work);

    void run();

private:
    using Classes = std::map<std::string, ValueMap>; // the resources of a pack; the keys are locales

    void checkDrawings() const;
    const PackSettings& packOf(const SourceFile& picture) const;
    // The pictures of a figure aren't trimmed, because they are placed on its bones as a whole.
    bool isLimb(const SourceFile& picture) const { return m_tree.find(picture.folder, ".skeleton.yaml") != nullptr; }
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
    std::map<std::string, Classes> m_data; // the content of packs without pages
    std::set<std::filesystem::path> m_written;
};

} // namespace quintfell
