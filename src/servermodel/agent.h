#pragma once

#include "servermodel/item.h"

#include <memory>
#include <string>

namespace quintfell {

// Brings one item into the world: what it does to state and field when it comes, changes and goes. It is added once,
// updated right afterwards and at every change, and removed once. Whoever makes an agent gives it the world.
class IAgent {
public:
    virtual ~IAgent() = default;

    virtual const Item& item() const = 0;

    virtual void addToWorld() {}
    virtual void updateWorld() {}
    virtual void removeFromWorld() {}

    // One line.
    virtual std::string debug_report() const = 0;

private:
    friend struct ModelUpdateInfo;

    bool m_isRemoved = false;
};

using AgentPtr = std::shared_ptr<IAgent>;

} // namespace quintfell
