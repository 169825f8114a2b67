#pragma once

// What the windows of the home's constructions and collections may name.

namespace quintfell {

class TypeFactory;

void registerCollectionBindings(TypeFactory& factory);
void registerConstructionMenuBindings(TypeFactory& factory);
void registerFactoryBindings(TypeFactory& factory);
void registerUpgradeBindings(TypeFactory& factory);

} // namespace quintfell
