#pragma once

// Links and actions for the windows of the home's cats.

namespace quintfell {

class TypeFactory;

void registerHomeCatBindings(TypeFactory& factory);
void registerMergeBindings(TypeFactory& factory);
void registerSkillBindings(TypeFactory& factory);

} // namespace quintfell
