#pragma once

// What the windows of the home's cats may name.

namespace quintfell {

class TypeFactory;

void registerHomeCatBindings(TypeFactory& factory);
void registerMergeBindings(TypeFactory& factory);
void registerSkillBindings(TypeFactory& factory);

} // namespace quintfell
