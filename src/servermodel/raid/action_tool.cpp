/*
 * Describes a tool for debugging, with a readable name for its kind.
 */
#include "servermodel/raid/action_tool.h"

#include "core/text/concat.h"

#include <array>

namespace quintfell {

std::string ActionTool::debug_report() const {
    // The order must match Kind, because the enum's value is the index.
    constexpr std::array NAMES{"ThiefTool", "KillerTool", "UniversalTool"};
    return concat(NAMES[static_cast<std::size_t>(m_kind)], ": id=", id(), " num=", num(), " power=", power(),
                  " originalId=", originalId());
}

} // namespace quintfell
