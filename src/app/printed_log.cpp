#include "app/printed_log.h"

#include <algorithm>
#include <iostream>

namespace quintfell {

void PrintedLog::write(std::string_view message, MessageLevel level) {
    m_lines.emplace_back(message);
    if (m_lines.size() > LINES_KEPT)
        m_lines.pop_front();
    m_errors += level == MessageLevel::ERROR;
    if (level != MessageLevel::TRACE && level != MessageLevel::DEBUG)
        std::cerr << level.tag() << ' ' << message << '\n';
}

std::vector<std::string> PrintedLog::getLastMessages(int count) const {
    const auto wanted = std::min(static_cast<std::ptrdiff_t>(std::max(count, 0)), std::ssize(m_lines));
    return {m_lines.end() - wanted, m_lines.end()};
}

} // namespace quintfell
