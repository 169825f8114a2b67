#include "game/intro_manager.h"

#include "core/logger/logger.h"
#include "servermodel/home/tutorial_items.h"

#include <utility>

namespace quintfell {

void IntroManager::markCompleted() {
    if (const auto bootstrap = std::exchange(m_bootstrap, nullptr))
        bootstrap->markIntroCompleted();
    else
        Logger::warning("[IntroManager][markCompleted] no func found");
}

void IntroManager::updateBootstrap(Bootstrap& bootstrap) {
    m_isRequired = bootstrap.isIntroRequired();
    m_bootstrap = share(bootstrap);
}

} // namespace quintfell
