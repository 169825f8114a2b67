#pragma once

#include "core/collection/quasi_singleton.h"
#include "core/observable/action_guard.h"
#include "core/observable/int_lock.h"
#include "core/scripts/executor.h"
#include "game/game_services.h"
#include "resources/loaded_config.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/home/collection_builder.h"
#include "ui/state/list_scroll_state.h"

#include <optional>
#include <string>
#include <vector>

namespace quintfell {

class MaterialsManager;

// A recipe that turns pieces of a collection into a reward.
struct CollectionRecipe {
    // Returns null if the result is random.
    const ItemUnit* definedResultOrNull() const { return mainResult.size() == 1 ? &mainResult.front() : nullptr; }

    int configIndex; // the recipe's position in the server's configuration
    ItemUnit price;
    ItemUnits ingredients;
    ItemUnits mainResult;
    std::optional<ItemUnit> extraResultOrNull;
};

// The recipes of the collections window. It asks the server to build a recipe, and then shows the build. Recipes with a
// price that can't be shown are left out. A row is a place in the window, counted from the first visible recipe.
class CollectionManager {
public:
    CollectionManager(GameServices services, MaterialsManager& materials);

    // Fires when the builder has changed, but not for changes of the recipes.
    IObservable& changed() { return m_builder.changed(); }

    const std::vector<CollectionRecipe>& recipes() const { return m_recipes; }
    const CollectionRecipe* recipeAtRow(int row) const;
    const ItemUnit* ingredientAtRow(int row, int index) const;

    ListScrollState& recipeScroll() { return m_recipeScroll; }

    // Locked while a build is shown.
    IntLock& scrollLock() { return m_scrollLock; }

    const ItemUnits& lastBuildResult() const { return m_lastBuildResult; }

    void build(const CollectionRecipe& recipe);

    // Shows a build: the ingredients disappear from their row one by one, from the last to the first, and then the
    // result is shown.
    void playBuild(int configIndex, ItemUnits result);

    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateBuilder(CollectionBuilder& builder);
    void removeBuilder(CollectionBuilder& builder);

private:
    struct Config {
        static Config read(const Archive& archive);

        std::string ingredientSignalPrefix;
        std::string resultSignalPrefix;
        int ingredientPause = 0; // in frames
        int resultPrePause = 0;
        int resultPostPause = 0;
        std::string resultWindow;
    };

    void queueIngredients(const ItemUnits& ingredients, int row);
    void queueResult(int row);
    void queue(std::function<void()> step);
    void queueSignal(std::string name);
    void queuePause(int frames);

    GameServices m_services;
    MaterialsManager& m_materials;
    std::vector<CollectionRecipe> m_recipes;
    QuasiSingleton<CollectionBuilder> m_builder{"CollectionManager", true};
    ActionGuard m_guard;
    ListScrollState m_recipeScroll;
    IntLock m_scrollLock{"CollectionManager.scrollLock"};
    ItemUnits m_lastBuildResult;
    LoadedConfig<Config> m_config;
    Executor m_executor{"CollectionManager"};
};

} // namespace quintfell
