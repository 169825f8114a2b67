#pragma once

#include "app/tools/command_arguments.h"

namespace quintfell {

// The console command "report": its first argument names the kind.
void writeReport(CommandArguments args);

// The console command "last": shows the end of the backlog, also the levels that the console hides.
void writeLastMessages(CommandArguments args);

} // namespace quintfell
