#pragma once

// Links and actions for the windows of constructions and collections.

namespace quintfell {

class TypeFactory;

void registerCollectionBindings(TypeFactory& factory);
void registerConstructionMenuBindings(TypeFactory& factory);
void registerFactoryBindings(TypeFactory& factory);
void registerUpgradeBindings(TypeFactory& factory);

} // namespace quintfell
