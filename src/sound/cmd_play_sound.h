#pragma once

#include "core/scripts/command.h"

namespace quintfell {

// Starts a sound and doesn't wait for its end. Without a tag the default one counts.
class CmdPlaySound final : public ICommand {
public:
    explicit CmdPlaySound(std::string soundId, std::string tag = {})
        : m_soundId(std::move(soundId)), m_tag(std::move(tag)) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::string m_soundId;
    std::string m_tag;
};

} // namespace quintfell
