#pragma once

#include "resources/indexed_res_handler.h"
#include "resources/res_pack.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace quintfell {

// All packs and the handles of all resources. Both are read from a pack index, for this player: the locale, the packs
// and the description of each resource are chosen when the index is read. A later index replaces the packs. A pack with
// the same record as before is kept.
class ResIndex {
public:
    using Handlers = std::unordered_map<std::string_view, std::unique_ptr<IndexedResHandler>>;

    // Reads an index. The locales must be in the order of preference. A given revision replaces those of the packs. For
    // an unknown kind of pack it logs that and returns false. Throws DataError for invalid data. The part that was read
    // before an error is kept.
    bool read(const Value& data, const std::vector<std::string>& locales,
              const std::optional<std::string>& revision = {});

    // Returns the handle of a name, also for an unknown name. Handles are never destroyed.
    IndexedResHandler& handler(std::string_view name);

    const Handlers& handlers() const { return m_handlers; }
    const std::vector<std::unique_ptr<ResPack>>& packs() const { return m_packs; }

    // The packs that contain a resource for this player.
    const std::vector<ResPack*>& usedPacks() const { return m_usedPacks; }

    // The list of images in the index, for developers of the content.
    const Value& images() const { return m_images; }

    // The source of a resource: {l: locales, p: file, n: name in the file}. Null if the index doesn't contain it.
    const Value& origRes(std::string_view name) const { return m_origRes[name]; }

private:
    class Reader;

    std::vector<std::unique_ptr<ResPack>> m_packs;
    std::vector<std::unique_ptr<ResPack>> m_formerPacks; // still used by handles that aren't in the later index
    std::vector<ResPack*> m_usedPacks;
    Value m_images;
    Value m_origRes;
    Handlers m_handlers; // the keys are names
};

} // namespace quintfell
