// The player gathers the pieces of collections, and a recipe turns some of them into a reward.

#include "protocol/item_type.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

Goods extraOf(const Numbers& recipe) {
    return recipe.has("extra") ? goodsOf(recipe["extra"]) : Goods();
}

// Takes the pieces and the price before it gives anything. The action's arg1 is the recipe's place
// in the list, counted from 0, and addCollections describes the recipes to the client from the
// same list.
void buildCollection(Turn& turn, Item&, const Action& action) {
    require(std::cmp_less(action.arg1(), numbers("collections").size()));
    const Numbers recipe = numbers("collections").at(action.arg1());
    turn.pay(goodsOf(recipe["pieces"]));
    turn.pay(goodsOf(recipe["price"]));
    // The extra amounts join the main ones here, so that what is given and what the notification
    // reports are one and the same list.
    Goods result = goodsOf(recipe["result"]);
    for (const Amount& extra : extraOf(recipe))
        result.push_back(extra);
    turn.give(result);
    turn.count("collection");
    turn.home.notify(HomeNotificationType::CollectionBuilt,
                     {.arg1 = static_cast<std::int32_t>(action.arg1()), .args = pairsOf(result)});
}

void describeCollectionRecipe(const Numbers& recipe, MsgConfig::ProtoCollectionRecipe& described) {
    // The message has room for one price, so a recipe needs at least one amount here and should
    // have just one: buildCollection charges the whole list.
    goodsOf(recipe["price"]).at(0).describe(*described.mutable_price());
    for (const Amount& piece : goodsOf(recipe["pieces"]))
        piece.describe(*described.add_ingredient());
    for (const Amount& result : goodsOf(recipe["result"]))
        result.describe(*described.add_main_result());
    // There is a single extra_result to write to, so a recipe should have at most one extra
    // amount.
    for (const Amount& extra : extraOf(recipe))
        extra.describe(*described.mutable_extra_result());
}

// Adds the rules for one piece. The first piece of a collection also adds the item that counts all its pieces.
void addPiece(RuleBook& book, const std::string& name, ItemType piece) {
    const auto type = static_cast<Type>(piece.type());
    // The pieces of a collection share a type and differ in subIndex. Doing this for each piece
    // would add the item several times.
    if (piece.subIndex() == 0) {
        book.describe(type, HomeItemClass::collection);
        book.moveIn.emplace_back(HOME_ITEM_TYPE_NAMES.toStr(type), [=](Turn& turn) { turn.home.add(type); });
    }
    // The item mirrors what the player holds: the piece with subIndex 2 is shown in num2.
    book.refresh.emplace_back(
        [=](Turn& turn) { turn.home.the(type).nums[concat("num", piece.subIndex())] = turn.player.held(name); });
}

} // namespace

void addCollections(RuleBook& book) {
    for (const Numbers& kind : numbers("goods").entries())
        if (kind.has("piece"))
            addPiece(book, kind.key(), ItemType::fromPackedType(packedTypeOf(kind.key())));
    for (const Numbers& recipe : numbers("collections").entries())
        describeCollectionRecipe(recipe, *book.config.add_collection_recipe());
    book.describe(Type::debug_collectionBuilder, HomeItemClass::collectionBuilder);
    book.moveIn.emplace_back("collectionBuilder", [](Turn& turn) { turn.home.add(Type::debug_collectionBuilder); });
    book.actions[{Type::debug_collectionBuilder, ActionChoice::Default}] = buildCollection;
}

} // namespace quintfell::rules
