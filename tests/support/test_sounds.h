#pragma once

#include "core/serialization/yaml.h"
#include "platform/store/local_storage.h"
#include "sound/sound_system.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/test_resources.h"
#include "tests/support/wav.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// A sound system that plays into memory, and the resource "sound_tone", which lasts a tenth of a second.
class TestSounds {
public:
    TestSounds() {
        TestResources::asset("tone", "sound",
                             wavFile(4410, 1, [](int frame, int) { return 0.5 * std::sin(frame * 0.05); }));
        TestResources::description("sound_tone", readYaml("samples: [tone]"));
    }

    bool areHeardInASecond(const auto& playFrame) {
        bool heard = false;
        for (int frame = 0; frame < 30; ++frame) {
            playFrame();
            m_sounds.tick();
            heard |= std::ranges::max(m_output->render(SoundOutput::RENDERED_RATE / 30)) > 0.05;
        }
        return heard;
    }

private:
    std::unique_ptr<SoundOutput> m_output = SoundOutput::intoMemory();
    TemporaryFolder m_folder;
    LocalStorage m_settings{"player_info", m_folder.path()};
    SoundSystem m_sounds{*m_output, m_settings, 1};
};

} // namespace quintfell
