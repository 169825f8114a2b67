#pragma once

#include "core/scripts/executor.h"
#include "core/scripts/juggler.h"
#include "core/scripts/with_alpha.h"
#include "core/timers/timers.h"

namespace quintfell {

// Calls a function after some ticks: with 0 frames in the first tick, with 2 frames in the third. Use whileAlive() if
// the function needs an object: DelayedCall(10, whileAlive(*this, [this] { ... })).
class DelayedCall final : public IAnimable {
public:
    DelayedCall(int frames, std::function<void()> function) : m_framesLeft(frames), m_function(std::move(function)) {}

    bool tick() override { return m_framesLeft-- <= 0; }

    void done() override { m_function(); }

private:
    int m_framesLeft;
    std::function<void()> m_function;
};

// Runs a script. Its first command starts at once.
class ScriptPlayer final : public IAnimable {
public:
    ScriptPlayer(const Commands& commands, std::string_view name);

    bool tick() override { return m_executor.idle(); }

private:
    Executor m_executor;
};

// Fades an object from one alpha to another within some frames. The object is visible during the fade.
class FadeEffect final : public IAnimable {
public:
    FadeEffect(Ref<IWithAlpha> fader, double fromAlpha, double toAlpha, int frames, bool visibleAfterFade,
               std::function<void()> callbackOrNull = nullptr);
    bool tick() override;
    void done() override;

private:
    FramePhaseTimer m_timer;
    Ref<IWithAlpha> m_fader;
    double m_fromAlpha;
    double m_toAlpha;
    bool m_visibleAfterFade;
    std::function<void()> m_callbackOrNull;
};

} // namespace quintfell
