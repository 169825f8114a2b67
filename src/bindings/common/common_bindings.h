#pragma once

// What windows of every screen may name: waits, the quest, the lot on offer, players, hints and movies, the focus and
// the way out.

namespace quintfell {

class TypeFactory;

void registerProcessBindings(TypeFactory& factory);
void registerQuestBindings(TypeFactory& factory);
void registerRaidConditions(TypeFactory& factory);
void registerToolLotBindings(TypeFactory& factory);
void registerTutorialBindings(TypeFactory& factory);
void registerUserBindings(TypeFactory& factory);
void registerViewBindings(TypeFactory& factory);

} // namespace quintfell
