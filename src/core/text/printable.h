#pragma once

#include <string>
#include <string_view>

namespace quintfell {

// Removes the control characters from a text, because a terminal would obey them and some texts come from the other end
// of a connection. Line breaks stay, because the log's own messages contain some.
std::string printable(std::string_view text);

} // namespace quintfell
