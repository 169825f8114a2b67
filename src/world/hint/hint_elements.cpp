/*
 * Brings the node that a hint refers to into view and shows a dialog or an arrow for it. init()
 * connects conditions, a signal or a node name with the manager's trigger(), and the element's own
 * trigger() then tells whether it can be shown. A dialog advances through next() until its signal
 * ends it. An arrow finds its target in trigger(), which therefore has to succeed before show()
 * uses the target. Its tick() then watches whether the target is still valid and in view.
 */
#include "world/hint/hint_elements.h"

#include "core/events/named_signals.h"
#include "graphics/node_anchors.h"
#include "ui/ui_context.h"
#include "world/hint/hints_manager.h"

#include <algorithm>

namespace quintfell {

// Returns the node with that name which is wholly on the stage and nearest to its middle. If there is none, brings the
// nearest node into view that can be brought there, and returns it. Returns null if that fails too.
static DisplayNode* bringIntoSight(const std::string& anchor, HintsManager& manager) {
    const Rectangle stage = manager.view().stage();
    std::vector<DisplayNode*> nodes = manager.world().anchors().allByName(anchor);
    // Distances are measured from a node's origin. On a stage of 800 by 600, a node at (400, 500)
    // is 200 from the middle and comes before one at (100, 300), which is 300 away. Equal
    // distances keep the order of allByName().
    std::ranges::stable_sort(nodes, {}, [&](const DisplayNode* node) {
        return (node->localToGlobal() - Point{stage.width / 2, stage.height / 2}).length();
    });
    const auto isInSight = [&](const DisplayNode* node) {
        const Point place = node->localToGlobal();
        const Rectangle bounds = node->getBounds();
        return place.x + bounds.x >= 0 && place.y + bounds.y >= 0 && place.x + bounds.right() <= stage.width &&
               place.y + bounds.bottom() <= stage.height;
    };
    auto chosen = std::ranges::find_if(nodes, isInSight);
    // The search ends at the first node that can be revealed, so the ground isn't moved again for
    // the nodes after it.
    if (chosen == nodes.end())
        chosen = std::ranges::find_if(nodes, [&](const DisplayNode* node) { return manager.reveal(*node); });
    return chosen != nodes.end() ? *chosen : nullptr;
}

// The dialog

HintDialogElement::HintDialogElement(const Archive& archive)
    : m_signal(archive.getString("signal")),
      m_anchor(archive.getString("anchor")),
      m_phrases(textsOf(archive.getArray("phrases"))),
      m_layer(archive.getString("layer", HintsView::LAYER_WINDOW)),
      m_conditions(ConditionUtils::parse(archive, "conditions")) {}

void HintDialogElement::init(HintsManager& manager) {
    ConditionUtils::init(m_conditions, [&manager] { manager.trigger(); });
    m_signalObserver = manager.world().signals().subscribe(m_signal, [this, &manager] {
        // Only the first signal changes the result of trigger(), so later ones don't bother the
        // manager.
        if (!std::exchange(m_hasFired, true))
            manager.trigger();
    });
}

void HintDialogElement::show(HintsManager& manager) {
    // The result isn't needed: the dialog is shown even if no node can be brought into view.
    bringIntoSight(m_anchor, manager);
    manager.view().showDialog(m_phraseIndex < m_phrases.size() ? m_phrases[m_phraseIndex] : "", m_layer, *this);
}

void HintDialogElement::hide(HintsManager& manager) {
    manager.view().hideDialog(*this);
}

// Shows the next phrase, or sends the signal after the last one. change() makes sure that all observers of the signal
// are called before the next element is chosen.
void HintDialogElement::next(HintsManager& manager) {
    // With three phrases, the first two calls raise the index to 1 and 2 and show those phrases.
    // The third raises it to 3 and sends the signal.
    if (++m_phraseIndex < m_phrases.size())
        return show(manager);
    // The function holds its own copy of the signal's name, so it doesn't depend on this element.
    manager.change([&manager, signal = m_signal] { manager.world().signals().dispatch(signal); });
}

// The arrow

HintArrowElement::HintArrowElement(const Archive& archive)
    : m_anchor(archive.getString("anchor")),
      m_look{archive.getRectangle("zone"), textsOf(archive.getArray("sides")), HintFlareConfig::read(archive, "flare"),
             archive.getString("layer")},
      m_conditions(ConditionUtils::parse(archive, "conditions")) {}

void HintArrowElement::init(HintsManager& manager) {
    const auto retrigger = [&manager] { manager.trigger(); };
    ConditionUtils::init(m_conditions, retrigger);
    m_anchorObserver = manager.world().anchors().subscribe(m_anchor, retrigger);
}

bool HintArrowElement::trigger(HintsManager& manager) {
    if (!ConditionUtils::check(m_conditions)) {
        // Forgetting the target makes the element search afresh once the conditions hold again.
        m_target = nullptr;
    } else if (!hasTarget(manager)) {
        m_target = bringIntoSight(m_anchor, manager);
        // The script doesn't call show() again for an element that is shown already, so a new
        // target must be passed to the view here.
        if (m_isShown && m_target)
            show(manager);
    }
    return static_cast<bool>(m_target);
}

void HintArrowElement::show(HintsManager& manager) {
    m_isShown = true;
    manager.view().showArrow(*m_target, m_look);
}

void HintArrowElement::hide(HintsManager& manager) {
    m_isShown = false;
    manager.view().hideArrow();
}

bool HintArrowElement::hasTarget(HintsManager& manager) const {
    return m_target && manager.world().anchors().contains(m_anchor, *m_target);
}

void HintArrowElement::tick(HintsManager& manager) {
    constexpr int PATIENCE = 60; // frames
    // The target can be null here, so the return also protects the lines below.
    if (!hasTarget(manager))
        return manager.trigger();
    const Point place = m_target->localToGlobal();
    const bool isLost = !manager.view().stage().contains(place);
    // Counts only frames in which the target rests off the stage and the ground isn't in use. Any
    // other frame sets the count back to 0, so the view doesn't work against a drag.
    m_framesLost = isLost && place == m_lastPlace && !manager.isGroundInUse() ? m_framesLost + 1 : 0;
    m_lastPlace = place;
    // The test for equality makes this happen once, at the 60th frame. It can happen again only
    // after the count has gone back to 0.
    if (m_framesLost == PATIENCE)
        manager.reveal(*m_target);
}

void HintElementTypes::registerTypes(TypeFactory& factory) {
    factory.add<HintArrowElement>("hint/arrow");
    factory.add<HintDialogElement>("hint/dialog");
}

} // namespace quintfell
