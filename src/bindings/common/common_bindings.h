#pragma once

// Links, actions and conditions for the windows of all screens: running processes, the quest, the selected lot,
// players, hints and movies, the focus, and the exit.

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
