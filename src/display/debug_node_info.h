#pragma once

#include <string>
#include <vector>

namespace quintfell {

class IResHandler;

// Lists the resources that a visual uses, but only those of packs that may be unloaded. No console command shows this
// list; "report activeResLinks" lists all such resources that are in use.
class DebugNodeInfo {
public:
    // Adds a resource. Ignores null.
    void safeAdd(const IResHandler* resource);

    // True if at least one of the resources is in use.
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
