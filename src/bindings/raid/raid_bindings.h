#pragma once

// Links and actions for the windows of raids, of their results and of the journal.

namespace quintfell {

class TypeFactory;

void registerActionToolBindings(TypeFactory& factory);
void registerAttemptBindings(TypeFactory& factory);
void registerJournalBindings(TypeFactory& factory);
void registerMissionResultBindings(TypeFactory& factory);
void registerRaidMissionBindings(TypeFactory& factory);

} // namespace quintfell
