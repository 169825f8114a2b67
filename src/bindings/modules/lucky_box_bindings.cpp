/*
 * Presents the lucky box: how many the player has, the price of another, the possible prizes and
 * the last prize won. Three links read this from one manager and share its signal, and an action
 * passes the steps of opening and claiming to it. The prize links reuse word tables for items, so
 * they only have to say where the item comes from.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/reward_words.h"
#include "game/modules/lucky_box_manager.h"

namespace quintfell {

namespace {

LuckyBoxManager& luckyBox(const Query& q) {
    return q.world().luckyBox();
}

// One signal serves all three links, so a change of the price also refreshes the lists of prizes.
void watchLuckyBox(Query& q) {
    q.watch(luckyBox(q).changed());
}

// Pushes a part of the price, or nothing while the price is unknown.
void pushOfBoxPrice(Query& q, auto part) {
    // The reference keeps the optional alive until the end of the if statement, even if the
    // manager returns it by value. "part" then picks what to push, such as the icon or the number.
    if (const auto& price = luckyBox(q).priceOrNull())
        q.push(part(*price));
}

// "priceIcon56" and "priceButton56" use the same icon, but the second wraps it in an update
// request for a button. "hasPrice" tells whether the price words have anything to push.
const LinkType<void, Query> UILinkLuckyBox{
    .name = "link/luckybox",
    .logName = "UILinkLuckyBox",
    .watch = watchLuckyBox,
    .words{
        {"hasAny", [](Query& q) { q.vote(luckyBox(q).num() != 0); }},
        {"hasPrice", [](Query& q) { q.vote(luckyBox(q).priceOrNull().has_value()); }},
        {"priceIcon56", [](Query& q) { pushOfBoxPrice(q, [](auto& price) { return price.desc().icon56; }); }},
        {"priceButton56",
         [](Query& q) { pushOfBoxPrice(q, [](auto& price) { return UIButtonUpdateRequest{price.desc().icon56}; }); }},
        {"priceNum", [](Query& q) { pushOfBoxPrice(q, [](auto& price) { return price.num(); }); }},
        {"isOpened", [](Query& q) { q.vote(luckyBox(q).isOpened()); }},
    },
};

// The list holds descriptions without amounts, so the words for earnables are used and not those
// for rewards.
const LinkType<const EarnableDesc*, Query> UILinkLuckyBoxPromo{
    .name = "link/luckyboxpromo",
    .logName = "UILinkLuckyBoxPromo",
    .watch = watchLuckyBox,
    .subject = [](const Query& q) { return luckyBox(q).promoList().find(q.integer("index")); },
    .words = earnableWords(),
};

// A prize can consist of several items, and "index" picks one of them. These are item units with
// an amount, hence the reward words.
const LinkType<const ItemUnit*, Query> UILinkLuckyBoxPrize{
    .name = "link/luckyboxprize",
    .logName = "UILinkLuckyBoxPrize",
    .watch = watchLuckyBox,
    .subject = [](const Query& q) { return entry(luckyBox(q).lastPrize(), q.integer("index")); },
    .words = rewardWords(),
};

// No word takes a parameter; which box is opened and what is claimed is known to the manager.
const ActionType<void, Query> UIActionLuckyBox{
    .name = "action/luckybox",
    .logName = "UIActionLuckyBox",
    .words{
        {"setUpView", [](const Query& q) { luckyBox(q).setUpView(); }},
        {"tearDownView", [](const Query& q) { luckyBox(q).tearDownView(); }},
        {"open", [](const Query& q) { luckyBox(q).open(); }},
        {"buyAndOpen", [](const Query& q) { luckyBox(q).buyAndOpen(); }},
        {"claim", [](const Query& q) { luckyBox(q).claim(); }},
    },
};

} // namespace

void registerLuckyBoxBindings(TypeFactory& factory) {
    registerTables(factory, UILinkLuckyBox, UILinkLuckyBoxPromo, UILinkLuckyBoxPrize, UIActionLuckyBox);
}

} // namespace quintfell
