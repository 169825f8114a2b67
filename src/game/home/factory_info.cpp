/*
 * Makes a list of producible tools from the shared configuration and passes a chosen list position
 * on to the current factory. Each configuration rebuilds the list, so positions and pointers from
 * an earlier one no longer hold.
 */
#include "game/home/factory_info.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/styles_lib.h"

namespace quintfell {

void FactoryInfo::startProduction(int index) {
    const FactoryRecipe* recipe = entry(m_recipes, index);
    // The factory gets the position in the configuration, which is higher than the list position
    // once an earlier recipe was skipped.
    if (recipe && agentOrNull())
        agentOrNull()->startProduction(recipe->configIndex);
}

void FactoryInfo::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    m_recipes.clear();
    for (int index = 0; index < config.tool_factory_recipe_size(); ++index) {
        const auto& recipe = config.tool_factory_recipe(index);
        // The recipe keeps a reference to this description, so it must live as long as the recipe
        // does.
        const EarnableDesc* product = styles.findDesc(recipe.product_type());
        if (!product)
            Logger::warning(concat("[FactoryRecipe][tryCreate] can't describe product: ", recipe.product_type()));
        else if (const auto price = ItemUnit::tryCreate(recipe.price().packed_type(), recipe.price().num(), styles))
            m_recipes.push_back({index, recipe.product_type(), *product, *price});
        else
            Logger::warning("[FactoryRecipe][tryCreate] can't describe price");
    }
}

} // namespace quintfell
