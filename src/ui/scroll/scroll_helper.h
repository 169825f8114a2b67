#pragma once

#include "display/progress/scroll_bar.h"
#include "ui/link/ui_query.h"
#include "ui/state/list_scroll_state.h"

#include <memory>
#include <string_view>

namespace quintfell {

// The base of the "scroll/" types: the list that a control, a link or an action names as its "target".
class IScrollHelperLink : public Creatable, public Referable, public IScrollHelper {
public:
    // Makes the "target" of a description. If that isn't a list, logs the complaint as an error and returns null.
    static std::unique_ptr<IScrollHelperLink> createTarget(const Archive& archive, std::string_view complaint);

    virtual ListScrollState* stateOrNull() const = 0;
    virtual int visibleRows() const = 0;
};

// Converts the scroll state of a list to a position from 0 to 1 and back. The view has "visibleRows" rows with
// "elementsPerRow" elements each. Without a list there is nothing to scroll.
class SourceListScrollState final : public IScrollHelperLink {
public:
    // Registers a type name for a list:
    //
    //   const auto scroll = [](const Query& q) -> ListScrollState& { return q.world().journal().scroll(); };
    //   SourceListScrollState::registerType<Query>(factory, "scroll/journal", scroll);
    template <class Query = UIQuery>
    static void registerType(TypeFactory& factory, std::string_view name, ListScrollState& (*find)(const Query&)) {
        factory.add(name, [find](const Archive& archive) -> std::unique_ptr<Creatable> {
            const Query query(UIQuery::Source{archive, "ScrollHelperTypes"});
            return std::make_unique<SourceListScrollState>(archive, Query::possible() ? &find(query) : nullptr);
        });
    }

    // The list is only null on a screen without a game, which is logged.
    SourceListScrollState(const Archive& archive, ListScrollState* state);

    ListScrollState* stateOrNull() const override { return m_state.get(); }
    int visibleRows() const override { return m_visibleRows; }
    double phase() const override;
    void setPhase(double phase) override;
    double scrollStep() const override;

private:
    // The number of rows by which the list can be scrolled.
    int hiddenRows() const;

    int m_visibleRows;
    int m_elementsPerRow;
    Ref<ListScrollState> m_state;
};

} // namespace quintfell
