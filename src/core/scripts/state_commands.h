#pragma once

#include "core/scripts/command.h"

namespace quintfell {

class GameStatsList;
class NamedSignals;

// Commands that change some state and end at once. The signals and stats must outlive the script.

class CmdDispatchNamedSignal final : public ICommand {
public:
    CmdDispatchNamedSignal(std::string name, NamedSignals& signals) : m_name(std::move(name)), m_signals(signals) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::string m_name;
    NamedSignals& m_signals;
};

class CmdAddStatsLocalDelta final : public ICommand {
public:
    CmdAddStatsLocalDelta(GameStatsList& stats, std::string statsName, int delta)
        : m_stats(stats), m_statsName(std::move(statsName)), m_delta(delta) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    GameStatsList& m_stats;
    std::string m_statsName;
    int m_delta;
};

} // namespace quintfell
