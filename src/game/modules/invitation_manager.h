#pragma once

#include "core/observable/action_guard.h"
#include "environment/social/social_request_selection.h"
#include "ui/state/list_scroll_state.h"

namespace quintfell {

class SocialRequestDispatcher;

// The friends who don't play yet, by their names. Whenever the list changes, all of them are ticked again. A request
// that is cancelled doesn't change it.
class InvitationManager {
public:
    // The dispatcher outlives it.
    explicit InvitationManager(SocialRequestDispatcher& requests);

    ListScrollState& scroll() { return m_scroll; }
    SocialRequestSelection& selection() { return m_selection; }

    // Asks who can be invited.
    void prepare();
    void toggleAll();
    void sendRequests();

private:
    void updateList();

    SocialRequestDispatcher& m_requests;
    SocialRequestSelection m_selection;
    ListScrollState m_scroll;
    ActionGuard m_guard;
    Subscription m_listChanges;
};

} // namespace quintfell
