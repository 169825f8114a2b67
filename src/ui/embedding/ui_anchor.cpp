/*
 * Publishes the control's node under a name, either in a group or directly in the registry of the
 * current context. Changes of the control schedule a validation, while window notifications and
 * close() validate at once. Both ways end in validateState(), which derives the result from all
 * the flags, so the order of the changes doesn't matter.
 */
#include "ui/embedding/ui_anchor.h"

#include "core/logger/logger.h"
#include "graphics/node_anchors.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

UIAnchor::UIAnchor(const Archive& archive)
    : UIControlBase(archive),
      cfg_name(archive.getString("name")),
      cfg_requireWindowReady(archive.getBool("requireWindowReady")) {
    UIContext* context = UIDispatcher::currentContext();
    if (!context)
        return;
    const std::string group = archive.getString("useGroup");
    // A group that is found takes the place of the registry, which then stays empty.
    m_group = context->anchorsGroup(group);
    if (m_group)
        return;
    m_registry = context->anchors();
    if (!group.empty())
        Logger::warning("[UIAnchor] unkown anchors group: " + group);
}

void UIAnchor::show() {
    UIControlBase::show();
    scheduleValidation();
}

void UIAnchor::hide() {
    UIControlBase::hide();
    scheduleValidation();
}

void UIAnchor::enable() {
    UIControlBase::enable();
    scheduleValidation();
}

void UIAnchor::disable() {
    UIControlBase::disable();
    scheduleValidation();
}

void UIAnchor::setVisibleByParent(bool visible) {
    UIControlBase::setVisibleByParent(visible);
    scheduleValidation();
}

void UIAnchor::move(double x, double y) {
    UIControlBase::move(x, y);
    scheduleValidation();
}

void UIAnchor::update(const UIData& data) {
    UIControlBase::update(data);
    scheduleValidation();
    if (const auto* suffix = std::get_if<std::string>(&data); suffix && *suffix != m_suffix) {
        m_suffix = *suffix;
        // Withdraws the old name, because setPublished() ignores a repeated state. The next
        // validation that finds the anchor in reach publishes the new name: "gem" with the suffix
        // "3" becomes "gem3".
        setPublished(false);
    }
}

void UIAnchor::handleWindowShown() {
    m_windowReady = true;
    validateState();
}

void UIAnchor::handleWindowClosing() {
    m_windowReady = false;
    validateState();
}

void UIAnchor::handleWindowCovered(bool covered) {
    m_windowCovered = covered;
    validateState();
}

void UIAnchor::close() {
    UIControlBase::close();
    // This flag is never reset, so a validation that runs after closing can't publish the anchor
    // again.
    m_closed = true;
    validateState();
}

void UIAnchor::scheduleValidation() {
    if (UIDispatcher* windows = UIDispatcher::instance())
        windows->schedule(*this, [this] { validateState(); });
}

void UIAnchor::validateState() {
    // The covered flag starts as true, so nothing is published until the window reports that it is
    // uncovered.
    const bool isInReach = !m_closed && !m_windowCovered && (m_windowReady || !cfg_requireWindowReady);
    setPublished(isInReach && visible() && enabled());
}

void UIAnchor::setPublished(bool published) {
    if (std::exchange(m_published, published) == published)
        return;
    // An empty name stands for withdrawal.
    const std::string name = published ? cfg_name + m_suffix : "";
    if (m_group)
        m_group->update(node(), name);
    else if (m_registry)
        m_registry->update(node(), name);
}

} // namespace quintfell
