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

// The packs, and the handle of each name. A pack index brings both, as they apply to this player: the one locale, the
// packs and the description that serve each resource are settled when it is read. The packs of an index that is read
// later take the place of those before; one whose record is the same stays the same pack.
class ResIndex {
public:
    using Handlers = std::unordered_map<std::string_view, std::unique_ptr<IndexedResHandler>>;

    // Locales come in order of preference. A revision that is given replaces those of the packs. False, after a log
    // line of its own, for a pack of an unknown kind. Throws DataError. What was read by then stays.
    bool read(const Value& data, const std::vector<std::string>& locales,
              const std::optional<std::string>& revision = {});

    // Handles stay for good, also those of names that nothing knows.
    IndexedResHandler& handler(std::string_view name);

    const Handlers& handlers() const { return m_handlers; }
    const std::vector<std::unique_ptr<ResPack>>& packs() const { return m_packs; }

    // Those that serve something.
    const std::vector<ResPack*>& usedPacks() const { return m_usedPacks; }

    // As the index lists them, for whoever made it.
    const Value& images() const { return m_images; }

    // The source that a resource was made from: {l: its locales, p: the file, n: its name there}. None when the index
    // doesn't say.
    const Value& origRes(std::string_view name) const { return m_origRes[name]; }

private:
    class Reader;

    std::vector<std::unique_ptr<ResPack>> m_packs;
    std::vector<std::unique_ptr<ResPack>> m_formerPacks; // handles that no later index names still use them
    std::vector<ResPack*> m_usedPacks;
    Value m_images;
    Value m_origRes;
    Handlers m_handlers; // by their names
};

} // namespace quintfell
