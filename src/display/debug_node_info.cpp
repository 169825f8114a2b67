/*
 * Collects one line of text for each resource whose pack may be disposed of automatically, and
 * remembers whether at least one of those resources was referenced when it was added.
 */
#include "display/debug_node_info.h"

#include "core/text/concat.h"
#include "core/text/joined.h"
#include "resources/res_handler.h"

namespace quintfell {

void DebugNodeInfo::safeAdd(const IResHandler* resource) {
    if (!resource || !resource->debug_isPackAutoDisposed())
        return;
    m_lines.push_back(resource->debug_resLinkInfo());
    m_hasResLinks = m_hasResLinks || resource->debug_isReferenced();
}

std::string DebugNodeInfo::toString() const {
    return concat("[ Parent: ", m_parentName, " ] ", joined(m_lines, "; "));
}

} // namespace quintfell
