#pragma once

#include "core/observable/int_lock.h"
#include "core/scripts/executor.h"
#include "display/animation/animation.h"
#include "resources/loaded_config.h"
#include "world/boss/boss_config.h"
#include "world/cat/cat_player.h"
#include "world/field/windows_group.h"
#include "world/screen.h"

#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

class BossInfo;
class Fighter;
class GameStatsList;
class Juggler;
class MissionResultData;
class MissionResultManager;

// The lair of the boss. It plays a battle whose outcome the server has decided, and then shows the result. Entering,
// fighting and leaving are steps of one script, so that they always run one after the other.
class BossScreen final : public IScreen {
public:
    // The services must outlive the screen.
    struct Services {
        Juggler& juggler;
        GameStatsList& stats;
        BossInfo& boss;
        MissionResultManager& results;
    };

    BossScreen(const Services& services, DisplayNode& layer, Size stage);

    void activate() override;
    void deactivate() override;
    void tick() override;
    void onResize(Size stage) override;
    BackButtonResult handleBackButton() override;
    std::shared_ptr<ICommand> waitUntilIdle() override;
    void close() override { m_executor.reset(); }

    // These two functions queue a battle and, on request, the window with its result. While the lair is hidden the cats
    // still come and strike, but the boss stands still, so the battle ends only after the next visit has begun.
    void startBossDefeated(int totalHP, const MissionResultData& result, bool showResults);
    void startBossSurvived(int totalHP, const MissionResultData& result, bool showResults);

    // Locked from the start of a battle until the lair is left.
    IntLock& attackedLock() { return m_attackedLock; }

    // Locked from the opening of the result's window until the lair is left.
    IntLock& resultLock() { return m_resultLock; }

private:
    void queue(std::shared_ptr<ICommand> command);
    void queueCall(std::function<void()> function, std::string details);
    void setHitPoints(int totalHP);
    void startAttacks(int totalHP, const MissionResultData& result);
    void endBattle(const AnimVariatorDesc& bossAfterwards);
    void queueResult(const MissionResultData& result, const std::string& windowId);
    void openResultWindow(const std::string& windowId);
    void disposeResultWindow();

    Services m_services;
    LoadedConfig<BossConfig> m_config;
    Size m_stage;
    DisplayNodePassive m_canvas;
    Animation m_back;
    DisplayNode m_bossNode;
    CatPlayer m_boss;
    std::vector<std::shared_ptr<Fighter>> m_winners; // cats that finished a boss; they stay until the lair is left
    DisplayNode m_windowNode;
    Ref<UIWindow> m_resultWindow;
    WindowsGroup m_hud;
    IntLock m_attackedLock{"BossScreen.attacked"};
    IntLock m_resultLock{"BossScreen.resultLock"};
    std::optional<Executor> m_executor{"BossScreen"};
};

} // namespace quintfell
