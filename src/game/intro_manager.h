#pragma once

#include <memory>

namespace quintfell {

class Bootstrap;

// Whether the intro is due, which the server decides, and the way to tell it that the player has seen it.
class IntroManager {
public:
    // Never again once it has been started in this world.
    bool isRequired() const { return m_isRequired && !m_isStarted; }
    void markStarted() { m_isStarted = true; }

    // Once for each update of the item.
    void markCompleted();
    void updateBootstrap(Bootstrap& bootstrap);

private:
    bool m_isRequired = false;
    bool m_isStarted = false;
    std::shared_ptr<Bootstrap> m_bootstrap; // its agent is out of the world while the intro plays
};

} // namespace quintfell
