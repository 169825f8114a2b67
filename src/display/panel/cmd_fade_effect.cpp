/*
 * Starts a fade whose length, color and alpha come from a resource, which is read anew at each
 * start.
 */
#include "display/panel/cmd_fade_effect.h"

#include "core/math/numbers.h"
#include "core/scripts/frame_items.h"
#include "core/text/concat.h"
#include "display/panel/filled_rect.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

void CmdFadeEffect::start(Finish finish) {
    const Archive config = ResPackManager::getHandler(m_resId).asArchive();
    const int frames = config.getInteger("frames");
    const double alpha = config.getNumber("alpha");
    m_fader.setColor(toUInt32(config.getNumber("color")));
    // With an alpha of 0.6, fading in goes from 0 to 0.6 and fading out from 0.6 to 0.
    const auto effect = std::make_shared<FadeEffect>(m_fader, m_fadeIn ? 0 : alpha, m_fadeIn ? alpha : 0, frames,
                                                     m_fadeIn, std::move(finish));
    // Without frames the effect is finished at once and isn't handed to the juggler.
    if (frames == 0)
        effect->done();
    else
        m_juggler.start(effect);
}

std::string CmdFadeEffect::toString(const std::string&) const {
    return reportInstance("CmdFadeEffect", m_fadeIn, m_resId);
}

} // namespace quintfell
