// The pieces of collections, and the rewards that are built from them.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "game/home/home_globals.h"
#include "servermodel/home/collection_builder.h"
#include "servermodel/home/counters.h"

namespace quintfell {

// Each piece counts as a material of its own, under the packed type that the collection gives for
// its index. All pieces are passed on with every update, whether they changed or not.
static void updateCollection(Collection& collection, World& world) {
    for (int piece = 0; piece < Collection::PIECES_NUM; ++piece)
        world.homeGlobals().materials().updateRealNum(collection.packedType(piece), collection.num(piece));
}

// Walks the same packed types as updateCollection and reports zero for each, so that no amounts of
// the removed collection stay behind.
static void removeCollection(Collection& collection, World& world) {
    for (int piece = 0; piece < Collection::PIECES_NUM; ++piece)
        world.homeGlobals().materials().updateRealNum(collection.packedType(piece), 0);
}

static const AgentType<CollectionBuilder> BUILDER_AGENT{
    .update = [](CollectionBuilder& builder,
                 World& world) { world.homeGlobals().collections().updateBuilder(builder); },
    .remove = [](CollectionBuilder& builder,
                 World& world) { world.homeGlobals().collections().removeBuilder(builder); },
};

static void applyCollectionBuilt(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[CollectionBuilt]");
    // arg1 is a field apart from the args list, so the item units are read from args(0) onwards.
    world.homeGlobals().collections().playBuild(told.arg1(), HomeNotifications::readAllArgsAsItemUnits(told, world));
}

void addHomeCollections(LocationTable& table) {
    // Collection is named here because a braced list gives the template nothing to deduce it from.
    table.agent<Collection>(HomeItemClass::collection, {.update = updateCollection, .remove = removeCollection});
    table.agent(HomeItemClass::collectionBuilder, BUILDER_AGENT);
    table.notification(HomeNotificationType::CollectionBuilt, applyCollectionBuilt);
}

} // namespace quintfell
