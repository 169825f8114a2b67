/*
 * Drives the window for inviting friends: a scrolling list of people, a selection among them and
 * the sending of requests. Items are found by their row in the scroll state, while the summary
 * link and the bulk actions look at the whole selection. The selection and the scroll state both
 * belong to the invitation manager, and their signals keep the links up to date.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "environment/social/social_request_selection.h"
#include "game/modules/invitation_manager.h"
#include "ui/scroll/scroll_helper.h"

namespace quintfell {

namespace {

// Every link and action here goes through this selection, which is why toggling one person also
// refreshes "isAllSelected".
SocialRequestSelection& inviteesOf(const Query& q) {
    return q.world().invitation().selection();
}

// Used for display and for toggling alike, so a click reaches the person shown in that item.
int rowOfInvitee(const Query& q) {
    return q.rowIn(q.world().invitation().scroll());
}

// The pointer is null if the selection has nobody in that row.
RecipientPtr inviteeInRow(const Query& q) {
    return inviteesOf(q).findRecipient(rowOfInvitee(q));
}

// An item has to refresh in two cases: the selection changes, or scrolling brings another person
// into it. The word "isSelected" repeats the lookup to get the RecipientPtr that the selection
// asks for.
const LinkType<RecipientPtr, Query> UILinkInvitee{
    .name = "link/invitee",
    .logName = "UILinkInvitee",
    .watch = [](Query& q) { q.watch(inviteesOf(q).changed(), q.world().invitation().scroll().indexChanged()); },
    .subject = inviteeInRow,
    .words{
        {"avatar", [](auto& invitee, Query& q) { q.push(invitee.avatar); }},
        {"name", [](auto& invitee, Query& q) { q.push(invitee.name); }},
        {"shortName", [](auto& invitee, Query& q) { q.push(invitee.shortName); }},
        {"isSelected", [](auto&, Query& q) { q.voteWithVariant(inviteesOf(q).isSelected(inviteeInRow(q))); }},
    },
};

// Concerns no single row, so the scroll state is not watched here.
const LinkType<void, Query> UILinkInvitation{
    .name = "link/invitation",
    .logName = "UILinkInvitation",
    .watch = [](Query& q) { q.watch(inviteesOf(q).changed()); },
    .words{
        {"hasAnyRecipients", [](Query& q) { q.vote(inviteesOf(q).nonEmpty()); }},
        {"isAnySelected", [](Query& q) { q.vote(inviteesOf(q).isAnySelected()); }},
        {"isAllSelected", [](Query& q) { q.vote(inviteesOf(q).isAllSelected()); }},
    },
};

// Takes a row and not an "index" parameter, unlike the similar action for giftees.
const ActionType<void, Query> UIActionInvitee{
    .name = "action/invitee",
    .logName = "UIActionInvitee",
    .words{
        {"toggleSelection", [](const Query& q) { inviteesOf(q).toggleSelection(rowOfInvitee(q)); }},
    },
};

// "selectAll" and "selectNone" go straight to the selection and have a fixed result. "toggleAll"
// is left to the manager, as its result depends on the present state.
const ActionType<void, Query> UIActionInvitation{
    .name = "action/invitation",
    .logName = "UIActionInvitation",
    .words{
        {"prepare", [](const Query& q) { q.world().invitation().prepare(); }},
        {"selectAll", [](const Query& q) { inviteesOf(q).selectAll(); }},
        {"selectNone", [](const Query& q) { inviteesOf(q).selectNone(); }},
        {"toggleAll", [](const Query& q) { q.world().invitation().toggleAll(); }},
        {"sendRequests", [](const Query& q) { q.world().invitation().sendRequests(); }},
    },
};

} // namespace

void registerInvitationBindings(TypeFactory& factory) {
    registerTables(factory, UILinkInvitee, UILinkInvitation, UIActionInvitee, UIActionInvitation);
    // The reference keeps the registered list and rowOfInvitee on the same scroll state; with a
    // copy the two would drift apart.
    const auto scroll = [](const Query& q) -> ListScrollState& { return q.world().invitation().scroll(); };
    SourceListScrollState::registerType<Query>(factory, "scroll/invitation", scroll);
}

} // namespace quintfell
