#pragma once

#include "core/scripts/executor.h"
#include "game/results/mission_result_data.h"

#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// Shows results one after the other. Windows read the current result. It is set before its window opens, and stays
// until the next result is shown.
class MissionResultManager {
public:
    const MissionResultData* currentOrNull() const { return m_current ? &*m_current : nullptr; }

    // Shows a result with a command or in a window. The next result waits until that has ended.
    void showWithCommand(MissionResultData data, std::shared_ptr<ICommand> command);
    void showWithWindowId(MissionResultData data, std::string windowResId);

    // Stops showing results.
    void close() { m_executor.reset(); }

private:
    std::optional<MissionResultData> m_current;
    std::optional<Executor> m_executor{"MissionResultManager"};
};

} // namespace quintfell
