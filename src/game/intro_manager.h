#pragma once

#include <memory>

namespace quintfell {

class Bootstrap;

// Knows whether the server wants the player to see the intro, and tells the server when the player has seen it.
class IntroManager {
public:
    // Returns false once the intro was started in this world.
    bool isRequired() const { return m_isRequired && !m_isStarted; }
    void markStarted() { m_isStarted = true; }

    // Tells the server that the intro was seen. Does that only once for each update of the item.
    void markCompleted();
    void updateBootstrap(Bootstrap& bootstrap);

private:
    bool m_isRequired = false;
    bool m_isStarted = false;
    // Kept alive here, because its agent is removed from the world while the intro plays.
    std::shared_ptr<Bootstrap> m_bootstrap;
};

} // namespace quintfell
