#pragma once

// What the windows of raids, of their results and of the journal may name.

namespace quintfell {

class TypeFactory;

void registerActionToolBindings(TypeFactory& factory);
void registerAttemptBindings(TypeFactory& factory);
void registerJournalBindings(TypeFactory& factory);
void registerMissionResultBindings(TypeFactory& factory);
void registerRaidMissionBindings(TypeFactory& factory);

} // namespace quintfell
