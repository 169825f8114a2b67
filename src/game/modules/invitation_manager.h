#pragma once

#include "core/observable/action_guard.h"
#include "environment/social/social_request_selection.h"
#include "ui/state/list_scroll_state.h"

namespace quintfell {

class SocialRequestDispatcher;

// The friends who don't play yet, sorted by name, and the player's selection. All of them are selected again whenever
// the list changes. A cancelled request doesn't change the list.
class InvitationManager {
public:
    // The dispatcher must outlive the manager.
    explicit InvitationManager(SocialRequestDispatcher& requests);

    ListScrollState& scroll() { return m_scroll; }
    SocialRequestSelection& selection() { return m_selection; }

    // Asks which friends can be invited, unless that has been done recently.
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
