// The items of the modules, each of which goes to its manager.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "world/home/starter_pack_widget.h"

namespace quintfell {

// All starter packs share one widget, which comes with the first.
static void updateStarterPack(StarterPack& pack, World& world) {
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
    table.agent(HomeItemClass::starterPack, STARTER_PACK_AGENT);

    table.agent(HomeItemClass::purchaseOffers, PURCHASE_OFFERS_AGENT);
    table.notification(HomeNotificationType::PurchaseOfferActivated,
                       [](const ItemNotify&, World& world) { world.purchaseOffers().handleActivatedNotification(); });
}

} // namespace quintfell
