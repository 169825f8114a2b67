#include "game/modules/invitation_manager.h"

#include "environment/settings/locale.h"
#include "environment/social/social_request_dispatcher.h"

#include <algorithm>

namespace quintfell {

static bool isNamedBefore(const RecipientPtr& one, const RecipientPtr& other) {
    const int byName = Locale::compare(one->name, other->name);
    return (byName != 0 ? byName : Locale::compare(one->socialToken, other->socialToken)) < 0;
}

InvitationManager::InvitationManager(SocialRequestDispatcher& requests)
    : m_requests(requests),
      m_listChanges(requests.listChanged(SocialRequestType::INVITATION).addObserver([this] { updateList(); })) {}

void InvitationManager::prepare() {
    m_guard.reset();
    m_requests.touchRecipients(SocialRequestType::INVITATION);
}

void InvitationManager::toggleAll() {
    if (m_selection.isAllSelected())
        m_selection.selectNone();
    else
        m_selection.selectAll();
}

// With an empty selection nothing is sent, so that the waiting time for the next request doesn't begin.
void InvitationManager::sendRequests() {
    Recipients invitees = m_selection.buildSelectedList();
    if (!invitees.empty() && m_guard.check())
        m_requests.send(SocialRequestType::INVITATION, std::move(invitees));
}

// Also called at the end of each request, after which the next one is allowed.
void InvitationManager::updateList() {
    m_guard.reset();
    const Recipients* known = m_requests.findRecipients(SocialRequestType::INVITATION);
    Recipients invitees = known ? *known : Recipients();
    std::ranges::sort(invitees, isNamedBefore);
    if (invitees == m_selection.list())
        return;
    m_scroll.setLength(static_cast<int>(invitees.size()));
    m_selection.updateAndSelectAll(std::move(invitees));
}

} // namespace quintfell
