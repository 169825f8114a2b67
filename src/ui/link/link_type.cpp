/*
 * Stores the description, log name and "parameter" of a link, and puts the log name in front of
 * its messages: an error without a game, a warning for an unknown parameter.
 */
#include "ui/link/link_type.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

TableLinkBase::TableLinkBase(const Archive& archive, std::string_view logName)
    : m_keys(archive), m_logName(logName), m_parameter(archive.getString("parameter")) {}

void TableLinkBase::logNoGame() const {
    Logger::error(concat("[", m_logName, "] needs a game, and this screen has none"));
}

void TableLinkBase::logUnknownParameter() const {
    Logger::warning(concat("[", m_logName, "] unknown parameter: ", m_parameter));
}

} // namespace quintfell
