/*
 * Turns the recipes of the shared configuration into a scrollable list, passes build requests to
 * the current builder and plays a finished build as a queue of steps. Signals and the scroll state
 * work with rows, while the builder works with positions in the configuration, so the code
 * converts between the two. Playing a build changes only shown amounts, through local deltas that
 * cancel out once the queue has run.
 */
#include "game/home/collection_manager.h"

#include "core/collection/entry.h"
#include "core/events/named_signals.h"
#include "core/math/numbers.h"
#include "core/scripts/commands.h"
#include "game/home/materials_manager.h"
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/game_options.h"

#include <algorithm>

namespace quintfell {

CollectionManager::CollectionManager(GameServices services, MaterialsManager& materials)
    : m_services(std::move(services)), m_materials(materials), m_config(GameOptions::COLLECTION_MANAGER_CONF) {}

const CollectionRecipe* CollectionManager::recipeAtRow(int row) const {
    return entry(m_recipes, wrappedSum(row, m_recipeScroll.index()));
}

const ItemUnit* CollectionManager::ingredientAtRow(int row, int index) const {
    const CollectionRecipe* recipe = recipeAtRow(row);
    return recipe ? entry(recipe->ingredients, index) : nullptr;
}

void CollectionManager::build(const CollectionRecipe& recipe) {
    CollectionBuilder* builder = m_builder.objectOrNull();
    // The builder gets the position in the configuration, because the one in m_recipes differs
    // once a recipe was left out. The guard is reset when a build is played and when the builder
    // is updated or removed.
    if (m_guard.check() && builder)
        builder->build(recipe.configIndex);
}

void CollectionManager::playBuild(int configIndex, ItemUnits result) {
    m_guard.reset();
    m_lastBuildResult = std::move(result);
    // Keeps the rows in place while queued signals still carry their numbers. The matching unlock
    // is a step that queueResult() adds, so both calls belong together.
    m_scrollLock.lock();

    const auto recipe = std::ranges::find(m_recipes, configIndex, &CollectionRecipe::configIndex);
    const bool isKnown = recipe != m_recipes.end();
    // If recipe 1 was left out, configIndex 3 is at index 2, and with a scroll index of 1 it is in
    // row 1. For an unknown recipe no ingredients are played, but the result still is, in a row
    // computed from configIndex itself.
    const int index = isKnown ? static_cast<int>(recipe - m_recipes.begin()) : configIndex;
    const int row = wrappedDifference(index, m_recipeScroll.index());
    if (isKnown)
        queueIngredients(recipe->ingredients, row);
    else
        Logger::warning(concat("[CollectionManager] built recipe not found: ", configIndex));
    queueResult(row);
}

void CollectionManager::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    const auto unit = [&](const MsgConfig::ProtoItemUnit& message) {
        return ItemUnit::tryCreate(message.packed_type(), message.num(), styles);
    };
    // Refilling the list ends the life of the recipes and ingredients that recipeAtRow() and
    // ingredientAtRow() have pointed to.
    m_recipes.clear();
    for (int index = 0; index < config.collection_recipe_size(); ++index) {
        const auto& recipe = config.collection_recipe(index);
        if (const auto price = unit(recipe.price()))
            m_recipes.push_back(
                {.configIndex = index,
                 .price = *price,
                 .ingredients = ItemUnit::fromProtoVec(recipe.ingredient(), styles),
                 .mainResult = ItemUnit::fromProtoVec(recipe.main_result(), styles),
                 .extraResultOrNull = recipe.has_extra_result() ? unit(recipe.extra_result()) : std::nullopt});
    }
    m_recipeScroll.setLength(static_cast<int>(m_recipes.size()));
}

void CollectionManager::updateBuilder(CollectionBuilder& builder) {
    m_guard.reset();
    m_builder.updateObject(builder);
}

void CollectionManager::removeBuilder(CollectionBuilder& builder) {
    m_guard.reset();
    m_builder.removeObject(builder);
}

CollectionManager::Config CollectionManager::Config::read(const Archive& archive) {
    return {.ingredientSignalPrefix = archive.getString("ingredientBuildEffectSignalPrefix"),
            .resultSignalPrefix = archive.getString("resultBuildEffectSignalPrefix"),
            .ingredientPause = archive.getInteger("ingredientEffectPause"),
            .resultPrePause = archive.getInteger("resultEffectPrePause"),
            .resultPostPause = archive.getInteger("resultEffectPostPause"),
            .resultWindow = archive.getString("buildResultWindow")};
}

// The server removes all ingredients at once. So the shown amounts are raised again, until each ingredient has its
// turn.
void CollectionManager::queueIngredients(const ItemUnits& ingredients, int row) {
    // The index is signed, so the loop can end at -1. An empty list starts there and queues
    // nothing.
    for (auto index = std::ssize(ingredients) - 1; index >= 0; --index) {
        const ItemUnits lent{ingredients[index]};
        // This runs at once for all ingredients, while the subtraction waits in the queue. An
        // ingredient of 3 pieces is thus shown with 3 more until its own step takes them off
        // again.
        m_materials.addLocalDeltas(lent);
        queue([this, lent] { m_materials.subtractLocalDeltas(lent); });
        queueSignal(concat(m_config->ingredientSignalPrefix, row, "_", index));
        // Three ingredients get two pauses, because queueResult() begins with a pause of its own
        // after the last one.
        if (index != 0)
            queuePause(m_config->ingredientPause);
    }
}

void CollectionManager::queueResult(int row) {
    queuePause(m_config->resultPrePause);
    queueSignal(concat(m_config->resultSignalPrefix, row));
    queuePause(m_config->resultPostPause);
    queue([this] { m_scrollLock.unlock(); });
    // The window's name is copied into the step, so it doesn't depend on the configuration at the
    // time the step runs.
    if (!m_config->resultWindow.empty())
        queue([this, window = m_config->resultWindow] { m_services.windows.open(window); });
}

void CollectionManager::queue(std::function<void()> step) {
    // Steps capture this. The executor is the last member, so it is destroyed before the members
    // that the steps use.
    m_executor.addCommand(std::make_shared<CmdCustom>(std::move(step)));
}

void CollectionManager::queueSignal(std::string name) {
    queue([this, name = std::move(name)] { m_services.signals.dispatch(name); });
}

void CollectionManager::queuePause(int frames) {
    m_executor.addCommand(std::make_shared<CmdPause>(m_services.juggler, frames));
}

} // namespace quintfell
