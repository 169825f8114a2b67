/*
 * These items advance through tick() until it returns true. The player hands its whole script to
 * its own executor and then only asks whether that is idle. The fade derives each alpha from the
 * timer's phase, and done() sets the end value itself.
 */
#include "core/scripts/frame_items.h"

#include "core/math/math_utils.h"
#include "core/text/concat.h"

namespace quintfell {

ScriptPlayer::ScriptPlayer(const Commands& commands, std::string_view name)
    : m_executor(concat("ScriptPlayer:", name)) {
    for (const auto& command : commands)
        m_executor.addCommand(command);
}

FadeEffect::FadeEffect(Ref<IWithAlpha> fader, double fromAlpha, double toAlpha, int frames, bool visibleAfterFade,
                       std::function<void()> callbackOrNull)
    : m_fader(std::move(fader)),
      m_fromAlpha(fromAlpha),
      m_toAlpha(toAlpha),
      m_visibleAfterFade(visibleAfterFade),
      m_callbackOrNull(std::move(callbackOrNull)) {
    m_timer.start(frames);
    if (m_fader) {
        m_fader->setVisible(true);
        m_fader->setAlpha(m_fromAlpha);
    }
}

bool FadeEffect::tick() {
    if (m_fader)
        m_fader->setAlpha(MathUtils::interpolate(m_timer.phase(), m_fromAlpha, m_toAlpha));
    return m_timer.finished();
}

void FadeEffect::done() {
    if (m_fader) {
        m_fader->setAlpha(m_toAlpha);
        m_fader->setVisible(m_visibleAfterFade);
    }
    // Runs last, so the callback finds the fader in its final state. It runs even if the fader is
    // gone.
    if (m_callbackOrNull)
        m_callbackOrNull();
}

} // namespace quintfell
