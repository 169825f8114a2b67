#pragma once

#include "app/states/overlay.h"
#include "core/events/subscription.h"
#include "resources/packs_loader.h"

#include <cstdint>
#include <optional>

namespace quintfell {

class Environment;

// Loads the pack index and the packs that the game needs from its first frame on, and waits for the device's
// identifier. It doesn't retry anything: for a new attempt the flow makes a new PreloadOverlay.
class PreloadOverlay final : public IOverlay {
public:
    explicit PreloadOverlay(Environment& environment);

    void run() override;
    void done() override;
    void tick() override;

private:
    void onIndexLoaded();
    void startPreloadPacks();
    void fetchProgressText();
    void onPacksLoaded();
    void tryFinish();
    std::int64_t elapsed() const;

    Environment& m_environment;
    bool m_isLoadingPacks = false;
    std::int64_t m_startTime = 0;
    std::optional<std::int64_t> m_timeRequestDeviceId; // milliseconds; empty until the identifier is known
    std::optional<std::int64_t> m_timePacksLoading;    // milliseconds; empty until the packs are loaded
    PacksLoader m_packsLoader;
    Subscription m_deviceId;
    Subscription m_indexLoaded;
    Subscription m_indexFailed;
    Subscription m_progressText;
};

} // namespace quintfell
