/*
 * Loads a description, builds the composite animation from it and puts controls or pictures into
 * the tagged slots. Each time the parts are built, the slots are filled anew and the stored
 * colours applied again. After each tick and restart, the controls take on the visibility of their
 * slots. The slots own the controls, and the list here only refers to them, so an entry can become
 * empty at any time.
 */
#include "ui/embedding/composite_animation_with_ui.h"

#include "core/logger/logger.h"
#include "display/animation/animation.h"
#include "resources/res_pack_manager.h"
#include "ui/embedding/ui_composite_element.h"

namespace quintfell {

CompositeAnimationWithUI::CompositeAnimationWithUI(std::string_view descriptionId, const Archive& context) {
    IResHandler& resource = ResPackManager::getHandler(descriptionId);
    resource.acquire(m_listener, [this, &resource, context] {
        if (resource.available())
            read(resource.asArchive(context));
    });
}

void CompositeAnimationWithUI::read(const Archive& description) {
    // The controls must be closed before the new composite replaces the old one, whose slots own
    // them.
    closeElements();
    m_customization = description.getDescs("customization");
    m_composite = std::make_unique<CompositeAnimation>(description.getString("composite"));
    m_composite->attachTo(m_root);
    m_partsBuilt = m_composite->partsBuilt().addObserver([this] { dressParts(); });
    // Parts that exist already were built before the observer was added, so they are dressed
    // directly.
    if (m_composite->hasParts())
        dressParts();
    m_compositeUpdated = m_composite->setOnResUpdateCallBack([this] { notifyResUpdated(); });
    notifyResUpdated();
}

void CompositeAnimationWithUI::dressParts() {
    closeElements();
    for (const Archive& entry : m_customization)
        fillSlots(entry);
    // The overall colour goes first and the tag colours after it, the same order in which the
    // owner's calls take effect.
    m_composite->applyColor(m_color);
    for (const auto& [tag, color] : m_tagColors)
        m_composite->setColorByTag(color, tag);
    followParts();
}

// Shows and hides the controls together with their parts. The controls of a hidden part are inactive; changes wait
// until the part is visible again.
void CompositeAnimationWithUI::followParts() {
    for (std::size_t i = 0; i < m_elements.size(); ++i) { // NOLINT(modernize-loop-convert): the loop may close elements
        // Holds its own reference, because the calls below may change the list. For the same
        // reason the loop compares with the current size in each step.
        const Ref<UICompositeElement> element = m_elements[i];
        const DisplayNode* slot = element ? element->node().parent() : nullptr;
        if (!slot || slot->visible() == element->visibleByParent())
            continue;
        element->setVisibleByParent(slot->visible());
        element->arrangeIfNeeded();
    }
}

void CompositeAnimationWithUI::fillSlots(const Archive& entry) {
    const std::string tag = entry.getString("slot");
    const std::vector<CompositeAnimationSlot*> slots = m_composite->getSlotsOrNullByTag(tag);
    if (slots.empty())
        Logger::warning("[CompositeAnimationWithUI] slot not found: " + tag);
    for (CompositeAnimationSlot* slot : slots) {
        if (entry.hasKey("uinode")) {
            auto element = std::make_unique<UICompositeElement>(entry.getString("uinode"), entry);
            // The reference is taken before the slot becomes the owner, since the pointer is empty
            // after the move. Each slot with the tag gets its own element.
            m_elements.emplace_back(*element);
            slot->attach(std::move(element));
        } else if (entry.hasKey("animation")) {
            slot->attach(std::make_unique<Animation>(entry.getString("animation")));
        }
    }
}

void CompositeAnimationWithUI::applyColor(Color color) {
    m_color = color;
    // A new overall colour discards the earlier tag colours, so that a later rebuild doesn't bring
    // them back.
    m_tagColors.clear();
    if (m_composite)
        m_composite->applyColor(color);
}

void CompositeAnimationWithUI::setColorByTag(Color color, std::string_view tag) {
    // A repeated tag moves to the end: after "a", "b" and "a" again, the list holds "b", "a".
    std::erase_if(m_tagColors, [tag](const auto& earlier) { return earlier.first == tag; });
    m_tagColors.emplace_back(tag, color);
    if (m_composite)
        m_composite->setColorByTag(color, tag);
}

void CompositeAnimationWithUI::tick() {
    // Callbacks during the tick may destroy this object together with its root. The reference then
    // becomes empty, and no member may be touched.
    const Ref<DisplayNode> alive(m_root);
    if (m_composite)
        m_composite->tick();
    if (alive)
        followParts();
}

void CompositeAnimationWithUI::restart(Subscription& held, std::function<void()> completed) {
    // With nothing loaded there is nothing to wait for, so completion is reported at once.
    if (!m_composite) {
        held.end();
        return completed();
    }
    const Ref<DisplayNode> alive(m_root);
    m_composite->restart(held, std::move(completed));
    if (alive)
        followParts();
}

void CompositeAnimationWithUI::close() {
    // The listeners end first, so that neither a reload nor new parts can fill the slots again.
    m_listener.end();
    m_partsBuilt.end();
    closeElements();
}

void CompositeAnimationWithUI::closeElements() {
    // The list is emptied before the first close(), so nothing that runs meanwhile can disturb
    // this loop.
    for (const Ref<UICompositeElement>& element : std::exchange(m_elements, {}))
        if (element)
            element->close();
}

} // namespace quintfell
