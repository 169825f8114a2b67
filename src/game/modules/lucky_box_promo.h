#pragma once

#include "core/timers/timers.h"
#include "resources/loaded_config.h"
#include "servermodel/config/game_options.h"
#include "servermodel/config/styles_lib.h"

#include <optional>
#include <vector>

namespace quintfell {

// The possible contents of a lucky box. A window shows the first entries of the list. From time to time, one of them
// changes places with a hidden entry.
class LuckyBoxPromo {
public:
    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    const EarnableDesc* find(int index) const;

    void start();
    void stop() { m_timer.stop(); }

    // Returns whether the list has changed.
    bool tick();

private:
    struct Config {
        static Config read(const Archive& archive);

        double promoPeriodMin = 0;
        double promoPeriodMax = 0;
        int promoElementsNum = 0;
    };

    int size() const { return static_cast<int>(m_list.size()); }
    int drawShownSlot() const;

    LoadedConfig<Config> m_config{GameOptions::LUCKY_BOX_CONF};
    std::vector<const EarnableDesc*> m_list; // descriptions live as long as the program runs
    std::optional<int> m_lastSwapped;
    RealTimer m_timer;
};

} // namespace quintfell
