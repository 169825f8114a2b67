/*
 * Connects windows to the collection recipes of the home. Each table finds its subject from the
 * keys of a query, such as a row number, and its words then push values or vote on conditions
 * about that subject. Recipes and ingredients share one set of watched signals, and the recipe
 * link and the build action share one lookup, so what a row shows is also what its button builds.
 */
#include "bindings/buildings/building_bindings.h"
#include "bindings/reward_words.h"
#include "core/text/concat.h"
#include "game/home/collection_manager.h"
#include "game/home/home_globals.h"
#include "game/home/materials_manager.h"
#include "game/modules/starter_pack_manager.h"
#include "ui/scroll/scroll_helper.h"

namespace quintfell {

namespace {

CollectionManager& collections(const Query& q) {
    return q.home().collections();
}

MaterialsManager& materials(const Query& q) {
    return q.home().materials();
}

// Three things can change an answer: the recipes themselves, the scroll position, which decides
// the recipe that a row shows, and the materials, on which the "enough" words and "numHas" depend.
void watchRecipes(Query& q) {
    q.watch(collections(q).changed(), collections(q).recipeScroll().indexChanged(), materials(q).changed());
}

// Null if the row has no recipe. The build action reports that case in its "missing" handler.
const CollectionRecipe* recipeOfRow(const Query& q) {
    return collections(q).recipeAtRow(q.integer("visualIndex"));
}

const LinkType<void, Query> UILinkCollections{
    .name = "link/collections",
    .logName = "UILinkCollections",
    .watch = [](Query& q) { q.watch(collections(q).scrollLock().changed()); },
    .words{
        {"isScrollLocked", [](Query& q) { q.vote(collections(q).scrollLock().isLocked()); }},
    },
};

// A recipe may have no defined result. Then nothing is pushed, and "hasDefinedResult" votes false,
// so a window can ask that word first.
void pushResultIcon(const CollectionRecipe& recipe, Query& q) {
    if (const ItemUnit* result = recipe.definedResultOrNull())
        q.push(result->desc().icon80);
}

void pushResultTip(const CollectionRecipe& recipe, Query& q) {
    if (const ItemUnit* result = recipe.definedResultOrNull())
        pushTip(result->desc(), q);
}

const LinkType<const CollectionRecipe*, Query> UILinkCollectionRecipe{
    .name = "link/collectionrecipe",
    .logName = "UILinkCollectionRecipe",
    .watch = watchRecipes,
    .subject = recipeOfRow,
    .words{
        {"hasDefinedResult", [](auto& recipe, Query& q) { q.vote(recipe.definedResultOrNull() != nullptr); }},
        {"resultIcon80", pushResultIcon},
        {"resultTip", pushResultTip},
        {"priceIcon40", [](auto& recipe, Query& q) { q.push(recipe.price.desc().icon40); }},
        {"priceIcon56", [](auto& recipe, Query& q) { q.push(recipe.price.desc().icon56); }},
        {"priceIcon80", [](auto& recipe, Query& q) { q.push(recipe.price.desc().icon80); }},
        {"priceNum", [](auto& recipe, Query& q) { q.push(recipe.price.num()); }},
        {"hasEnoughIngredients",
         [](auto& recipe, Query& q) { q.vote(materials(q).isLocalEnough(recipe.ingredients)); }},
    },
};

// Two keys are needed: "recipeVisualIndex" is the row of the recipe, and "index" is the ingredient
// within it. With 2 and 0, the link describes the first ingredient of the recipe in row 2.
const ItemUnit* ingredientOfRow(const Query& q) {
    return collections(q).ingredientAtRow(q.integer("recipeVisualIndex"), q.integer("index"));
}

// With 3 pieces in stock and 5 needed, "numHas" pushes 3 and "numNeed" pushes 5. Both "numHas" and
// "hasEnough" ask for the local amount, so that the number and the vote rest on the same stock.
const LinkType<const ItemUnit*, Query> UILinkCollectionRecipeIngredient{
    .name = "link/collectionrecipeingr",
    .logName = "UILinkCollectionRecipeIngredient",
    .watch = watchRecipes,
    .subject = ingredientOfRow,
    .words{
        {"numHas", [](auto& unit, Query& q) { q.push(materials(q).itemLocalNum(unit.packedType())); }},
        {"numNeed", [](auto& unit, Query& q) { q.push(unit.num()); }},
        {"hasEnough", [](auto& unit, Query& q) { q.vote(materials(q).isLocalEnough(unit)); }},
        {"icon80", [](auto& unit, Query& q) { q.push(unit.desc().icon80); }},
        {"tip", [](auto& unit, Query& q) { pushTip(unit.desc(), q); }},
    },
};

// Reads the result that the manager keeps from the last build, so "index" counts its items and not
// the recipes. The words are those of rewards in general.
const LinkType<const ItemUnit*, Query> UILinkCollectionBuildResult{
    .name = "link/collectionbuildres",
    .logName = "UILinkCollectionBuildResult",
    .subject = [](const Query& q) { return entry(collections(q).lastBuildResult(), q.integer("index")); },
    .words = rewardWords(),
};

const ActionType<const CollectionRecipe*, Query> CollectionRecipeAction{
    .name = "action/collectionrecipe",
    .logName = "CollectionRecipeAction",
    .subject = recipeOfRow,
    .missing = [](const Query& q) { q.warn(concat("recipe not found: ", q.integer("visualIndex"))); },
    .words{
        {"build", [](auto& recipe, const Query& q) { collections(q).build(recipe); }},
    },
};

} // namespace

void registerCollectionBindings(TypeFactory& factory) {
    registerTables(factory, UILinkCollections, UILinkCollectionRecipe, UILinkCollectionRecipeIngredient,
                   UILinkCollectionBuildResult, CollectionRecipeAction);
    // The return type is written out because a lambda would otherwise return the scroll state by
    // value, and the list would then move a copy instead of the manager's own state.
    const auto scroll = [](const Query& q) -> ListScrollState& { return collections(q).recipeScroll(); };
    SourceListScrollState::registerType<Query>(factory, "scroll/collections", scroll);
}

} // namespace quintfell
