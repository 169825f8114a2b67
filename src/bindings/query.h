#pragma once

#include "core/math/numbers.h"
#include "ui/action/action_type.h"
#include "ui/link/link_type.h"
#include "ui/state/list_scroll_state.h"
#include "world/world.h"

namespace quintfell {

// The query for the game's own links and actions. In addition to the keys, it gives access to the world.
class Query : public UIQuery {
public:
    using UIQuery::UIQuery;

    static bool possible() { return World::current() != nullptr; }

    World& world() const { return *World::current(); }
    HomeGlobals& home() const { return world().homeGlobals(); }
    Inventory& inventory() const { return world().inventory(); }
    const Gamec& gamec() const { return world().gamec(); }
    View& view() const { return world().view(); }

    // Returns the index in a scrolled list for the visible row "visualIndex".
    int rowIn(const ListScrollState& scroll) const { return wrappedSum(scroll.index(), integer("visualIndex")); }

    // Logs a warning with the unknown word, or with "null" if the description has none.
    void warnUnknownOrAbsentWord() const { warn("unknown parameter: " + text("parameter", "null")); }

    void pushAndVote(auto&& data, bool holds = true) {
        push(std::forward<decltype(data)>(data));
        vote(holds);
    }
};

} // namespace quintfell
