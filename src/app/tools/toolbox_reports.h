#pragma once

#include "app/tools/command_arguments.h"

namespace quintfell {

// The console command "report". Its first argument is the kind of report.
void writeReport(CommandArguments args);

// The console command "last". It shows the end of the backlog, including the levels that the console normally hides.
void writeLastMessages(CommandArguments args);

} // namespace quintfell
