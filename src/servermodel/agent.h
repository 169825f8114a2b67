#pragma once

#include "servermodel/item.h"

#include <memory>
#include <string>

namespace quintfell {

// Represents one item in the world, and changes the game's state and the field with it. An agent is added once, updated
// right afterwards and at every change, and removed at most once. The code that makes an agent gives it the world.
class IAgent {
public:
    virtual ~IAgent() = default;

    virtual const Item& item() const = 0;

    virtual void addToWorld() {}
    virtual void updateWorld() {}
    virtual void removeFromWorld() {}

    // Describes the item in one line.
    virtual std::string debug_report() const = 0;

private:
    friend struct ModelUpdateInfo;

    bool m_isRemoved = false;
};

using AgentPtr = std::shared_ptr<IAgent>;

} // namespace quintfell
