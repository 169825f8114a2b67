/*
 * Covers receiving and sending gifts. Received boxes are shown in a scrolling list, each found by
 * its row, while possible recipients are found by a plain "index" in a shared selection. The
 * actions toggle recipients, send to the selected ones or claim all boxes. The links watch the
 * gifts manager, the selection or the scroll state, depending on what they read.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "environment/social/social_request_selection.h"
#include "game/modules/gifts_manager.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/modules/gifts.h"
#include "servermodel/users/user_dispatcher.h"
#include "ui/scroll/scroll_helper.h"

namespace quintfell {

namespace {

// The member pointer is a template argument, so each instance is an ordinary function that fits
// into the table of words. A box without a reward pushes nothing.
template <auto text>
void pushOfGift(const GiftBox& box, Query& q) {
    if (const ItemUnit* reward = box.rewardOrNull())
        q.push(reward->desc().*text);
}

// Separate from pushOfGift because the amount belongs to the item unit and not to its description.
void pushGiftAmount(const GiftBox& box, Query& q) {
    if (const ItemUnit* reward = box.rewardOrNull())
        q.push(reward->num());
}

// "isEmpty" lets a window tell a box without a reward apart, since the words for the icon, name
// and number stay silent in that case. The "user" word pushes the sender as a live player, which
// "link/user" can take as its source.
const LinkType<const GiftBox*, Query> UILinkGiftBox{
    .name = "link/giftbox",
    .logName = "UILinkGiftBox",
    .watch = [](Query& q) { q.watch(q.world().gifts().changed(), q.world().gifts().scroll().indexChanged()); },
    .subject = [](const Query& q) { return q.world().gifts().findGift(q.rowIn(q.world().gifts().scroll())); },
    .words{
        {"user", [](auto& box, Query& q) { q.push(Value::live(q.world().users().touchUser(box.sender()))); }},
        {"isEmpty", [](auto& box, Query& q) { q.vote(!box.rewardOrNull()); }},
        {"icon80", pushOfGift<&EarnableDesc::icon80>},
        {"icon56", pushOfGift<&EarnableDesc::icon56>},
        {"icon40", pushOfGift<&EarnableDesc::icon40>},
        {"name", pushOfGift<&EarnableDesc::name>},
        {"num", pushGiftAmount},
    },
};

// The link and the toggle action share this one selection, so a toggle shows up in the link.
SocialRequestSelection& gifteesOf(const Query& q) {
    return q.world().gifts().giftees();
}

RecipientPtr gifteeAtIndex(const Query& q) {
    return gifteesOf(q).findRecipient(q.integer("index"));
}

// "isSelected" looks the recipient up again, because the selection wants the RecipientPtr and the
// word is handed the recipient it points to.
const LinkType<RecipientPtr, Query> UILinkGiftee{
    .name = "link/giftee",
    .logName = "UILinkGiftee",
    .watch = [](Query& q) { q.watch(gifteesOf(q).changed()); },
    .subject = gifteeAtIndex,
    .words{
        {"avatar", [](auto& giftee, Query& q) { q.push(giftee.avatar); }},
        {"name", [](auto& giftee, Query& q) { q.push(giftee.name); }},
        {"isSelected", [](auto&, Query& q) { q.voteWithVariant(gifteesOf(q).isSelected(gifteeAtIndex(q))); }},
    },
};

// Needs both signals: the scheduled window is a state of the manager, while the selected
// recipients are a state of the selection.
const LinkType<void, Query> UILinkGifts{
    .name = "link/gifts",
    .logName = "UILinkGifts",
    .watch = [](Query& q) { q.watch(q.world().gifts().changed(), gifteesOf(q).changed()); },
    .words{
        {"isAnySelected", [](Query& q) { q.vote(gifteesOf(q).isAnySelected()); }},
        {"isSendWindowScheduled", [](Query& q) { q.vote(q.world().gifts().isSendWindowScheduled()); }},
    },
};

// Passes the same "index" parameter that gifteeAtIndex reads, so the toggled recipient is the one
// shown by the link.
const ActionType<void, Query> UIActionGiftee{
    .name = "action/giftee",
    .logName = "UIActionGiftee",
    .words{
        {"toggleSelection", [](const Query& q) { gifteesOf(q).toggleSelection(q.integer("index")); }},
    },
};

// These words take no parameters: they work on the whole selection or on all boxes.
const ActionType<void, Query> UIActionGifts{
    .name = "action/gifts",
    .logName = "UIActionGiftBox",
    .words{
        {"scheduleSendWindow", [](const Query& q) { q.world().gifts().scheduleSendWindow(); }},
        {"sendToSelectedGiftees", [](const Query& q) { q.world().gifts().sendToSelectedGiftees(); }},
        {"claimAll", [](const Query& q) { q.world().gifts().claimAll(); }},
    },
};

} // namespace

void registerGiftBindings(TypeFactory& factory) {
    registerTables(factory, UILinkGiftBox, UILinkGiftee, UILinkGifts, UIActionGiftee, UIActionGifts);
    // Must return the manager's own scroll state by reference, as UILinkGiftBox computes its rows
    // from it.
    const auto scroll = [](const Query& q) -> ListScrollState& { return q.world().gifts().scroll(); };
    SourceListScrollState::registerType<Query>(factory, "scroll/gifts", scroll);
}

} // namespace quintfell
