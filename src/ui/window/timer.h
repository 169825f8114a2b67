#pragma once

#include "core/events/signal.h"
#include "resources/config_loader.h"

#include <cstdint>
#include <optional>

namespace quintfell {

// A slow, regular signal, at which windows update running times. The resource "conf_timer" gives its period.
class Timer : private ISerializable {
public:
    void tick();
    IObservable& signal() { return m_signal; }

private:
    void serialize(const Archive& archive) override { m_period = archive.getInteger("period"); }

    std::optional<int> m_period; // in milliseconds
    std::int64_t m_lastTick = 0;
    Signal m_signal;
    ConfigLoader m_config{"conf_timer", *this};
};

} // namespace quintfell
