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

// Ties a control or a window to one piece of the program's state. When that changes, the link only asks for an update;
// the window manager runs it later in the frame, and the owner then asks all its links afresh. Most types of link are
// tables (link_type.h); one that remembers something is a class of its own.
class UILink : public Creatable, public Referable {
public:
    // The links under a key. What is no link is logged and left out.
    static UILinks createList(const Archive& archive, std::string_view key, const std::function<void()>& update);

    static UIControlState getListState(const UILinks& links);

    // Makes the links under the key for this one question.
    static UIControlState getListState(const Archive& archive, std::string_view key);

    // Adds the link's votes and data.
    virtual void getState(UIControlState& state) = 0;

    // The update falls away with the link.
    void requestUpdate();

    // Asks for an update whenever this fires, for as long as the link lives.
    void watch(IObservable& observable);

    // Keeps any other subscription for as long as the link lives.
    void hold(Subscription subscription) { m_subscriptions.push_back(std::move(subscription)); }

private:
    std::function<void()> m_update;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
