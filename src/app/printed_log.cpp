#include "app/printed_log.h"

#include "core/text/printable.h"

#include <iostream>

namespace quintfell {

void PrintedLog::write(std::string_view message, MessageLevel level) {
    m_errors += level == MessageLevel::ERROR;
    if (level != MessageLevel::TRACE && level != MessageLevel::DEBUG)
        std::cerr << level.tag() << ' ' << printable(message) << '\n';
}

} // namespace quintfell
