/*
 * Queues each result as a pair of commands: one makes it current, the next shows it. After close
 * the executor is gone, and new results are dropped.
 */
#include "game/results/mission_result_manager.h"

#include "core/scripts/commands.h"
#include "ui/script/cmd_open_ui_window.h"

namespace quintfell {

void MissionResultManager::showWithCommand(MissionResultData data, std::shared_ptr<ICommand> command) {
    if (!m_executor)
        return;
    // Setting the result at once would replace the one that an open window still reads, so it
    // waits for its turn.
    const auto makeCurrent =
        std::make_shared<CmdCustom>([this, data = std::move(data)] { m_current = data; }, "make result current");
    m_executor->addCommand(std::make_shared<CmdSequential>(Commands{makeCurrent, std::move(command)}));
}

void MissionResultManager::showWithWindowId(MissionResultData data, std::string windowResId) {
    showWithCommand(std::move(data), CmdOpenUIWindow::createByString(std::move(windowResId), {.waitForClose = true}));
}

} // namespace quintfell
