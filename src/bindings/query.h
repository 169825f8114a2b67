#pragma once

#include "core/math/numbers.h"
#include "ui/action/action_type.h"
#include "ui/link/link_type.h"
#include "ui/state/list_scroll_state.h"
#include "world/world.h"

namespace quintfell {

// What the rows of the game's own links and actions are given: besides their keys, the world.
class Query : public UIQuery {
public:
    using UIQuery::UIQuery;

    static bool possible() { return World::current() != nullptr; }

    World& world() const { return *World::current(); }
    HomeGlobals& home() const { return world().homeGlobals(); }
    Inventory& inventory() const { return world().inventory(); }
    const Gamec& gamec() const { return world().gamec(); }
    View& view() const { return world().view(); }

    // The place in a scrolled list of the row that "visualIndex" names.
    int rowIn(const ListScrollState& scroll) const { return wrappedSum(scroll.index(), integer("visualIndex")); }

    // For a link that names an absent word "null".
    void warnUnknownOrAbsentWord() const { warn("unknown parameter: " + text("parameter", "null")); }

    // For a word that does both.
    void pushAndVote(auto&& data, bool holds = true) {
        push(std::forward<decltype(data)>(data));
        vote(holds);
    }
};

} // namespace quintfell
