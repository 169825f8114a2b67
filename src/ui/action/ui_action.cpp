/*
 * Creates lists of actions from descriptions and runs them, either through the window manager or
 * at once. Both ways first filter a copy of the list, so an action that runs can't change which of
 * the others follow.
 */
#include "ui/action/ui_action.h"

#include "core/logger/logger.h"
#include "core/serialization/json.h"
#include "ui/link/ui_link.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

UIActions UIAction::createList(const Archive& archive, std::string_view key) {
    UIActions actions;
    for (const Value& element : archive.getArray(key)) {
        if (auto action = archive.getArchive(element).createObject<UIAction>())
            actions.push_back(std::move(action));
        else
            Logger::error("[UIAction][createList] failed to parse action:" + writeJson(element, 1));
    }
    return actions;
}

// Takes the list by value. The copied shared pointers keep the actions alive if the owner's list
// is destroyed meanwhile.
static UIActions availableOf(UIActions actions) {
    std::erase_if(actions, [](const auto& action) { return !action->checkAvailability(); });
    return actions;
}

bool UIAction::callActions(const UIActions& actions) {
    if (UIDispatcher* windows = UIDispatcher::instance())
        for (const auto& action : availableOf(actions))
            windows->scheduleAction(action);
    // This looks at the unfiltered list, so the result is true even if no action was available or
    // no window manager exists.
    return !actions.empty();
}

bool UIAction::executeActions(const UIActions& actions) {
    const bool hasAny = !actions.empty(); // stored first, because an action may destroy the owner of the list
    for (const auto& action : availableOf(actions))
        action->execute();
    return hasAny;
}

bool UIAction::checkAvailability() const {
    return UILink::getListState(m_keys, "links").available();
}

BackButtonResult useActions(bool active, const UIActions& backButtonActions) {
    if (!active)
        return BackButtonResult::INACTIVE;
    return UIAction::executeActions(backButtonActions) ? BackButtonResult::CUSTOM : BackButtonResult::DEFAULT;
}

} // namespace quintfell
