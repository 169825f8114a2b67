// The items of the feature modules. Each is handed to the manager of its module.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "game/home/home_globals.h"
#include "game/modules/bonus_boxes_manager.h"
#include "game/modules/daily_bonus_manager.h"
#include "game/modules/gifts_manager.h"
#include "game/modules/lucky_box_manager.h"
#include "game/modules/purchase_offers_manager.h"
#include "game/modules/starter_pack_manager.h"
#include "servermodel/modules/bonus_box.h"
#include "servermodel/modules/daily_bonus.h"
#include "servermodel/modules/gifts.h"
#include "servermodel/modules/lucky_box.h"
#include "servermodel/modules/purchase_offers.h"
#include "servermodel/modules/starter_pack.h"
#include "world/home/starter_pack_widget.h"
#include "world/view.h"

namespace quintfell {

// The agent has no add step. updateAgent is the only way a bonus reaches its manager, so it serves
// a new item as well as a changed one.
static const AgentType<DailyBonus> DAILY_BONUS_AGENT{
    .update = [](DailyBonus& bonus, World& world) { world.dailyBonus().updateAgent(bonus); },
    .remove = [](DailyBonus& bonus, World& world) { world.dailyBonus().removeAgent(bonus); },
};

static const AgentType<LuckyBox> LUCKY_BOX_AGENT{
    .update = [](LuckyBox& box, World& world) { world.luckyBox().updateAgent(box); },
    .remove = [](LuckyBox& box, World& world) { world.luckyBox().removeAgent(box); },
};

// The prize is read from the notification's args, as pairs of a type and an amount. The LuckyBox
// item isn't consulted for it.
static void showLuckyBoxPrize(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[LuckyBoxOpened]");
    world.luckyBox().showResult(HomeNotifications::readAllArgsAsItemUnits(told, world));
}

// BonusBox takes the styles library as well as its item, which calls for a make function.
static std::shared_ptr<BonusBox> makeBonusBox(ItemPtr item, World& world) {
    return std::make_shared<BonusBox>(std::move(item), world.homeGlobals().stylesLib());
}

// Without an update step, the manager hears through this agent only of boxes that come and go, not
// of changes to a box it already has.
static const AgentType<BonusBox> BONUS_BOX_AGENT{
    .make = makeBonusBox,
    .add = [](BonusBox& box, World& world) { world.bonusBoxes().addBox(box); },
    .remove = [](BonusBox& box, World& world) { world.bonusBoxes().removeBox(box); },
};

// The controller and the boxes go to the same gifts manager through separate calls, and nothing
// here sets an order between them.
static const AgentType<GiftController> GIFT_CONTROLLER_AGENT{
    .add = [](GiftController& controller, World& world) { world.gifts().addController(controller); },
    .remove = [](GiftController& controller, World& world) { world.gifts().removeController(controller); },
};

// Passes the styles library to the box, for the same reason as makeBonusBox.
static std::shared_ptr<GiftBox> makeGiftBox(ItemPtr item, World& world) {
    return std::make_shared<GiftBox>(std::move(item), world.homeGlobals().stylesLib());
}

static const AgentType<GiftBox> GIFT_BOX_AGENT{
    .make = makeGiftBox,
    .add = [](GiftBox& box, World& world) { world.gifts().addBox(box); },
    .remove = [](GiftBox& box, World& world) { world.gifts().removeBox(box); },
};

// All starter packs share one widget, which is added with the first of them.
static void updateStarterPack(StarterPack& pack, World& world) {
    // Must be read before updateAgent hands over the pack. Afterwards hasAgent() could already be
    // true because of this very pack, and the widget would not be added. With two packs, the first
    // finds no agent and brings the widget, and the second finds the first and adds none.
    const bool isFirst = !world.starterPack().hasAgent();
    world.starterPack().updateAgent(pack);
    if (isFirst)
        world.view().homeField().addWidget(std::make_unique<StarterPackWidget>(pack, world));
}

static const AgentType<StarterPack> STARTER_PACK_AGENT{
    .update = updateStarterPack,
    .remove = [](StarterPack& pack, World& world) { world.starterPack().removeAgent(pack); },
};

static const AgentType<PurchaseOffers> PURCHASE_OFFERS_AGENT{
    .update = [](PurchaseOffers& offers, World& world) { world.purchaseOffers().updateAgent(offers); },
    .remove = [](PurchaseOffers& offers, World& world) { world.purchaseOffers().removeAgent(offers); },
};

void addHomeModules(LocationTable& table) {
    table.agent(HomeItemClass::dailyBonus, DAILY_BONUS_AGENT);

    table.agent(HomeItemClass::luckyBox, LUCKY_BOX_AGENT);
    table.notification(HomeNotificationType::LuckyBoxOpened, showLuckyBoxPrize);

    table.agent(HomeItemClass::bonusBox, BONUS_BOX_AGENT);

    table.agent(HomeItemClass::giftController, GIFT_CONTROLLER_AGENT);
    table.agent(HomeItemClass::giftBox, GIFT_BOX_AGENT);

    table.agent(HomeItemClass::starterPack, STARTER_PACK_AGENT);

    table.agent(HomeItemClass::purchaseOffers, PURCHASE_OFFERS_AGENT);
    // The content of the notification is ignored. The manager is told only that an offer was
    // activated, and gets the offers themselves through PURCHASE_OFFERS_AGENT.
    table.notification(HomeNotificationType::PurchaseOfferActivated,
                       [](const ItemNotify&, World& world) { world.purchaseOffers().handleActivatedNotification(); });
}

} // namespace quintfell
