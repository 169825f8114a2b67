#include "ui/scroll/scroll_types.h"

#include "core/math/math_utils.h"
#include "ui/action/ui_action.h"
#include "ui/link/link_type.h"
#include "ui/scroll/ui_node_scroll.h"
#include "ui/scroll/ui_scroll.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

namespace {

void pushRowsOffset(const ListScrollState& list, UIQuery& q) {
    const auto offset = [&](std::string_view length) {
        return MathUtils::roundBy(-list.phase() * q.integer(length), 1);
    };
    q.push(UIPosition{offset("elementWidth"), offset("elementHeight")});
}

const std::vector<UIWord<const ListScrollState*, UIQuery>> SCROLL_WORDS{
    {"offset", pushRowsOffset},
    {"indexbounds",
     [](auto& list, UIQuery& q) { q.vote({.showIfTrue = true}, list.isVisible(q.integer("visualIndex"))); }},
};

// A link for the rows of a list. "offset" moves a row by the scrolled part of a row, and "indexbounds" hides a row
// without an element.
class UILinkScrollState {
public:
    explicit UILinkScrollState(UIQuery& q) : m_run(findWord(SCROLL_WORDS, q.word(), [](auto&, UIQuery&) {})) {
        const auto target = IScrollHelperLink::createTarget(
            q.keys(), "[UILinkScrollOffset][serialize] Target is not IScrollHelperLink");
        m_list = target ? target->stateOrNull() : nullptr;
        if (!m_list)
            return;
        q.watch(m_list->indexChanged());
        if (q.word() == "offset") // the other words don't need an update for every movement of a drag
            q.watch(m_list->phaseChanged());
    }

    void answer(UIQuery& q) const {
        if (m_list)
            m_run(*m_list, q);
    }

private:
    UIWord<const ListScrollState*, UIQuery>::Run m_run;
    Ref<ListScrollState> m_list;
};

// Scrolls a list to its start.
class ResetScroll final : public UIAction {
public:
    explicit ResetScroll(const Archive& archive)
        : UIAction(archive),
          m_target(
              IScrollHelperLink::createTarget(archive, "[ResetScroll][serialize] target is not IScrollHelperLink")) {}

    void execute() const override {
        if (m_target)
            m_target->setPhase(0);
    }

private:
    std::unique_ptr<IScrollHelperLink> m_target;
};

} // namespace

void registerScrollTypes(TypeFactory& factory) {
    ScrollDragAdapter::registerTypes(factory);
    UIControlBase::registerType<UINodeScroll>(factory, "ui/nodescroll");
    UIControlBase::registerType<UIScroll>(factory, "ui/scroll");
    LinkClass<UILinkScrollState>{.name = "link/scroll", .words = wordsOf(SCROLL_WORDS)}.registerIn(factory);
    factory.add<ResetScroll>("action/resetscroll");
    const auto products = [](const UIQuery& q) -> ListScrollState& {
        return UIGlobalsCache::instance().getPaymentProductsScroll(q.text("group"));
    };
    SourceListScrollState::registerType<UIQuery>(factory, "scroll/paymentproducts", products);
}

} // namespace quintfell
