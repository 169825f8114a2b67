// The factory makes the tools for raids, one at a time.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/construction.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

// The position in this list identifies a recipe: the client sends it, and the factory stores it
// until the tool is collected. Reordering the list would therefore change what a running
// production yields.
Numbers toolRecipes() {
    return numbers("constructions.toolFactory.recipes");
}

void startTool(Turn& turn, Item& factory, const Action& action) {
    require(std::cmp_less(action.arg1(), toolRecipes().size()));
    const Numbers recipe = toolRecipes().at(action.arg1());
    Construction::startProduction(turn, factory, recipe["time"].duration());
    turn.pay(goodsOf(recipe["price"]));
    // Only the index is remembered. The product is looked up again in collectTool.
    factory.hidden["recipe"] = static_cast<std::int32_t>(action.arg1());
}

// Takes the finished product out of the factory first, then gives one tool of the recipe that
// startTool stored.
void collectTool(Turn& turn, Item& factory, const Action&) {
    Construction::takeProduct(factory);
    const Amount tool{toolRecipes().at(factory.hidden["recipe"])["product"].text(), 1};
    turn.give({tool});
    turn.count("tool");
    turn.home.notify(HomeNotificationType::ItemProduced, {factory.id, tool.packedType(), tool.num});
}

} // namespace

void addToolFactory(RuleBook& book) {
    // The client gets the recipes in the order of the list, so its index fits the one that
    // startTool expects. Only the first entry of a price is described, whereas startTool charges
    // all of them.
    for (const Numbers& recipe : toolRecipes().entries()) {
        MsgConfig::ProtoToolFactoryRecipe& described = *book.config.add_tool_factory_recipe();
        described.set_product_type(packedTypeOf(recipe["product"].text()));
        goodsOf(recipe["price"]).at(0).describe(*described.mutable_price());
    }
    Construction::add(book, Type::debug_toolFactory, HomeItemClass::toolFactory);
    book.actions[{Type::debug_toolFactory, ActionChoice::Activate}] = startTool;
    book.actions[{Type::debug_toolFactory, ActionChoice::Collect}] = collectTool;
}

} // namespace quintfell::rules
