#pragma once

#include "core/collection/quasi_singleton.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/home/constructions.h"

#include <cstdint>
#include <vector>

namespace quintfell {

struct FactoryRecipe {
    int configIndex; // the recipe's position in the server's configuration
    std::int32_t productType;
    const EarnableDesc& productDesc;
    ItemUnit price;
};

// The tool factory of the home and its recipes. Recipes that can't be shown are left out of the list.
class FactoryInfo {
public:
    // Fires when the factory has changed, but not for changes of the recipes.
    IObservable& changed() { return m_factory.changed(); }

    ToolFactory* agentOrNull() const { return m_factory.objectOrNull(); }
    const std::vector<FactoryRecipe>& recipes() const { return m_recipes; }

    // The index is the position in recipes(). Does nothing if there is no such recipe or no factory.
    void startProduction(int index);

    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateAgent(ToolFactory& factory) { m_factory.updateObject(factory); }
    void removeAgent(ToolFactory& factory) { m_factory.removeObject(factory); }

private:
    QuasiSingleton<ToolFactory> m_factory{"ToolFactory", true};
    std::vector<FactoryRecipe> m_recipes;
};

} // namespace quintfell
