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

    // Locales come in order of preference. A revision that is given replaces those of the packs. Throws DataError; what
    // was read by then stays.
    void read(const Value& data, const std::vector<std::string>& locales,
              const std::optional<std::string>& revision = {});

    // Handles stay for good, also those of names that nothing knows.
    IndexedResHandler& handler(std::string_view name);

    const Handlers& handlers() const { return m_handlers; }
    const std::vector<std::unique_ptr<ResPack>>& packs() const { return m_packs; }

    // Those that are wanted before the game begins, and serve something.
    const std::vector<ResPack*>& preloads() const { return m_preloads; }

private:
    class Reader;

    std::vector<std::unique_ptr<ResPack>> m_packs;
    std::vector<std::unique_ptr<ResPack>> m_formerPacks; // handles that no later index names still use them
    std::vector<ResPack*> m_preloads;
    Handlers m_handlers; // by their names
};

} // namespace quintfell
