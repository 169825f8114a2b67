/*
 * Writes the log lines for a missing game and an unknown action word, each prefixed with the log
 * name.
 */
#include "ui/action/action_type.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

void TableActionBase::logNoGame() const {
    Logger::error(concat("[", m_logName, "] needs a game, and this screen has none"));
}

void TableActionBase::logUnknownAction() const {
    Logger::warning(concat("[", m_logName, "] unknown action: ", type()));
}

} // namespace quintfell
