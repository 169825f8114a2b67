/*
 * Connects windows to the tool factory of the home. One link votes on the state of the factory,
 * another describes its recipes by index, and an action starts the production of a recipe with the
 * same kind of index. The state and the action need the factory's agent, while the recipes come
 * from the manager and can be described without it.
 */
#include "bindings/buildings/building_bindings.h"
#include "bindings/query.h"
#include "core/serialization/type_factory.h"
#include "game/home/home_globals.h"
#include "servermodel/home/constructions.h"

namespace quintfell {

namespace {

// Null while the manager has no agent. The action then warns instead of starting a production.
ToolFactory* toolFactory(const Query& q) {
    return q.home().factory().agentOrNull();
}

const LinkType<ToolFactory*, Query> UILinkFactory{
    .name = "link/factory",
    .logName = "UILinkFactory",
    .watch = [](Query& q) { q.watch(q.home().factory().changed()); },
    .subject = toolFactory,
    .words{
        {"isLocked", [](auto& factory, Query& q) { q.vote(factory.isLocked()); }},
        {"isInProduction", [](auto& factory, Query& q) { q.vote(factory.hasActiveProcess()); }},
        {"isProductionReady", [](auto& factory, Query& q) { q.vote(factory.isProductionReady()); }},
    },
};

// The index counts the manager's recipe list directly. It isn't a visible row, unlike
// "visualIndex" of the collection recipes.
const LinkType<const FactoryRecipe*, Query> UILinkFactoryRecipe{
    .name = "link/factoryrecipe",
    .logName = "UILinkFactoryRecipe",
    .subject = [](const Query& q) { return entry(q.home().factory().recipes(), q.integer("index")); },
    .words{
        {"productName", [](auto& recipe, Query& q) { q.push(recipe.productDesc.name); }},
        {"productIcon56", [](auto& recipe, Query& q) { q.push(recipe.productDesc.icon56); }},
        {"productIcon80", [](auto& recipe, Query& q) { q.push(recipe.productDesc.icon80); }},
        {"priceIcon40", [](auto& recipe, Query& q) { q.push(recipe.price.desc().icon40); }},
        {"priceIcon56", [](auto& recipe, Query& q) { q.push(recipe.price.desc().icon56); }},
        {"priceIcon80", [](auto& recipe, Query& q) { q.push(recipe.price.desc().icon80); }},
        {"priceNum", [](auto& recipe, Query& q) { q.push(recipe.price.num()); }},
    },
};

// "start" ignores the factory it is given and calls the manager. The subject is still needed,
// because it keeps the word from running while there is no factory.
const ActionType<ToolFactory*, Query> FactoryRecipeAction{
    .name = "action/factoryrecipe",
    .logName = "FactoryRecipeAction",
    .subject = toolFactory,
    .missing = [](const Query& q) { q.warn("factory not found"); },
    .words{
        {"start", [](auto&, const Query& q) { q.home().factory().startProduction(q.integer("index")); }},
    },
};

} // namespace

void registerFactoryBindings(TypeFactory& factory) {
    registerTables(factory, UILinkFactory, UILinkFactoryRecipe, FactoryRecipeAction);
}

} // namespace quintfell
