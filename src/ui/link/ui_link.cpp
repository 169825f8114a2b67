/*
 * Builds links from a description, evaluates them into one shared UIControlState and passes on
 * their requests for an update. A signal that a link watches leads to requestUpdate(), which hands
 * the owner's callback to the dispatcher instead of running it on the spot.
 */
#include "ui/link/ui_link.h"

#include "core/logger/logger.h"
#include "core/serialization/json.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

UILinks UILink::createList(const Archive& archive, std::string_view key, const std::function<void()>& update) {
    UILinks links;
    for (const Value& element : archive.getArray(key)) {
        if (auto link = archive.getArchive(element).createObject<UILink>()) {
            // Set only after creation, so a request that a link makes while it is being
            // constructed finds no callback and does nothing.
            link->m_update = update;
            links.push_back(std::move(link));
        } else {
            Logger::error("[UILink][createList] failed to parse link:" + writeJson(element, 1));
        }
    }
    return links;
}

UIControlState UILink::getListState(const UILinks& links) {
    UIControlState state;
    for (const auto& link : links)
        link->getState(state);
    return state;
}

UIControlState UILink::getListState(const Archive& archive, std::string_view key) {
    // The links are gone when this returns, and their empty callback turns any request during the
    // evaluation into a no-op.
    return getListState(createList(archive, key, {}));
}

void UILink::requestUpdate() {
    if (UIDispatcher* windows = UIDispatcher::instance(); windows && m_update)
        windows->schedule(*this, m_update);
}

void UILink::watch(IObservable& observable) {
    hold(observable.addObserver([this] { requestUpdate(); }));
}

} // namespace quintfell
