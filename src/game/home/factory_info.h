#pragma once

#include "core/collection/quasi_singleton.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/home/constructions.h"

#include <cstdint>
#include <vector>

namespace quintfell {

// A tool that the factory can make.
struct FactoryRecipe {
    int configIndex; // what the server knows it by
    std::int32_t productType;
    const EarnableDesc& productDesc;
    ItemUnit price;
};

// The tool factory of the home and its recipes. Those that can't be shown are left out, and the later ones move up.
class FactoryInfo {
public:
    // Tells of the factory, not of the recipes.
    IObservable& changed() { return m_factory.changed(); }

    ToolFactory* agentOrNull() const { return m_factory.objectOrNull(); }
    const std::vector<FactoryRecipe>& recipes() const { return m_recipes; }

    // By the position among recipes(). Without that recipe, or without a factory, nothing is sent.
    void startProduction(int index);

    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateAgent(ToolFactory& factory) { m_factory.updateObject(factory); }
    void removeAgent(ToolFactory& factory) { m_factory.removeObject(factory); }

private:
    QuasiSingleton<ToolFactory> m_factory{"ToolFactory", true};
    std::vector<FactoryRecipe> m_recipes;
};

} // namespace quintfell
