#pragma once

#include "core/events/signal.h"
#include "core/serialization/archive.h"
#include "ui/link/ui_control_state.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

class UILink;
using UILinks = std::vector<std::unique_ptr<UILink>>;

// Connects a control or a window with a part of the program's state. When that changes, the link only requests an
// update. The window manager runs it before the next frame is drawn, and the owner then makes a pass: it evaluates all
// its links again. Most types of link are tables (link_type.h). A type with a state of its own is a class.
class UILink : public Creatable, public Referable {
public:
    // Returns the links under a key. Invalid entries are logged and left out.
    static UILinks createList(const Archive& archive, std::string_view key, const std::function<void()>& update);

    static UIControlState getListState(const UILinks& links);

    // Makes the links under a key, evaluates them once and returns the result.
    static UIControlState getListState(const Archive& archive, std::string_view key);

    // Adds the link's votes and data to the state.
    virtual void getState(UIControlState& state) = 0;

    // Requests an update, which is dropped if the link is destroyed before.
    void requestUpdate();

    // Requests an update whenever the signal fires, as long as the link lives.
    void watch(IObservable& observable);

    // Keeps any other subscription as long as the link lives.
    void hold(Subscription subscription) { m_subscriptions.push_back(std::move(subscription)); }

private:
    std::function<void()> m_update;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
