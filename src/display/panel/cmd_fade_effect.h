#pragma once

#include "core/scripts/command.h"

namespace quintfell {

class FilledRect;
class Juggler;

// Fades a rectangle in or out. A resource describes the fade with "frames", "color" and "alpha". The rectangle and the
// juggler must outlive the script.
class CmdFadeEffect final : public ICommand {
public:
    CmdFadeEffect(FilledRect& fader, Juggler& juggler, bool fadeIn, std::string resId)
        : m_fader(fader), m_juggler(juggler), m_fadeIn(fadeIn), m_resId(std::move(resId)) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    FilledRect& m_fader;
    Juggler& m_juggler;
    bool m_fadeIn;
    std::string m_resId;
};

} // namespace quintfell
