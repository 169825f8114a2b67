#pragma once

#include "core/scripts/executor.h"
#include "game/results/mission_result_data.h"

#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// Shows results one after the other. Each becomes the current one, which windows read, just before it is shown, and
// stays so until the next one's turn.
class MissionResultManager {
public:
    const MissionResultData* currentOrNull() const { return m_current ? &*m_current : nullptr; }

    // The next result waits for the end of the command, or of the window.
    void showWithCommand(MissionResultData data, std::shared_ptr<ICommand> command);
    void showWithWindowId(MissionResultData data, std::string windowResId);

    // Nothing is shown any more.
    void close() { m_executor.reset(); }

private:
    std::optional<MissionResultData> m_current;
    std::optional<Executor> m_executor{"MissionResultManager"};
};

} // namespace quintfell
