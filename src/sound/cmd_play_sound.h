#pragma once

#include "core/scripts/command.h"

namespace quintfell {

// Starts a sound and finishes at once, without waiting for the sound's end. An empty tag means the default tag.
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
