#include "ui/scroll/scroll_types.h"

#include "core/math/math_utils.h"
#include "ui/action/ui_action.h"
#include "ui/scroll/ui_node_scroll.h"
#include "ui/scroll/ui_scroll.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

namespace {

// "offset" moves the rows of a list by the part of a row that it is scrolled; "indexbounds" hides a row without an
// element.
class UILinkScrollState final : public UILink {
public:
    explicit UILinkScrollState(const Archive& archive)
        : m_parameter(archive.getString("parameter")),
          m_elementWidth(archive.getInteger("elementWidth")),
          m_elementHeight(archive.getInteger("elementHeight")),
          m_visualIndex(archive.getInteger("visualIndex")) {
        const auto target =
            IScrollHelperLink::createTarget(archive, "[UILinkScrollOffset][serialize] Target is not IScrollHelperLink");
        m_list = target ? target->stateOrNull() : nullptr;
        if (!m_list)
            return;
        watch(m_list->indexChanged());
        if (m_parameter == "offset") // the rows need not hear of every unit of a drag
            watch(m_list->phaseChanged());
    }

    void getState(UIControlState& state) override {
        if (m_list && m_parameter == "offset")
            state.pushData(UIPosition{offset(m_elementWidth), offset(m_elementHeight)});
        else if (m_list && m_parameter == "indexbounds")
            m_list->isVisible(m_visualIndex) ? state.show() : state.hide();
    }

private:
    double offset(double elementLength) const { return MathUtils::roundBy(-elementLength * m_list->phase(), 1); }

    std::string m_parameter;
    int m_elementWidth;
    int m_elementHeight;
    int m_visualIndex;
    Ref<ListScrollState> m_list;
};

// Brings a list back to its start.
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
    factory.add<UILinkScrollState>("link/scroll");
    factory.add<ResetScroll>("action/resetscroll");
    SourceListScrollState::registerType<UIQuery>(
        factory, "scroll/paymentproducts",
        [](UIQuery & q) -> auto& { return UIGlobalsCache::instance().getPaymentProductsScroll(q.text("group")); });
}

} // namespace quintfell
