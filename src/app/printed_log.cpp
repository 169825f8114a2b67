#include "app/printed_log.h"

#include <iostream>

namespace quintfell {

void PrintedLog::write(std::string_view message, MessageLevel level) {
    m_errors += level == MessageLevel::ERROR;
    if (level != MessageLevel::TRACE && level != MessageLevel::DEBUG)
        std::cerr << level.tag() << ' ' << message << '\n';
}

} // namespace quintfell
