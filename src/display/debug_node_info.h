#pragma once

#include <string>
#include <vector>

namespace quintfell {

class IResHandler;

// Which resources something on the screen holds, for developers who look for what keeps a pack in memory. Only those of
// packs that may be unloaded count.
class DebugNodeInfo {
public:
    // Null adds nothing.
    void safeAdd(const IResHandler* resource);

    // One of them is in use.
    bool hasResLinks() const { return m_hasResLinks; }

    bool isEmpty() const { return m_lines.empty(); }

    void setParentName(std::string name) { m_parentName = std::move(name); }

    std::string toString() const;

private:
    std::string m_parentName;
    bool m_hasResLinks = false;
    std::vector<std::string> m_lines;
};

} // namespace quintfell
