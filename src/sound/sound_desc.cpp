#include "sound/sound_desc.h"

#include <algorithm>

namespace quintfell {

SoundDesc SoundDesc::create(const Archive& archive) {
    SoundDesc desc;
    desc.volume = archive.getNumber("volume", desc.volume);
    desc.fadeMusic = archive.getBool("fadeMusic");
    desc.delayStart = std::max(0, archive.getInteger("delayStart"));
    desc.cycle = archive.getBool("cycle");
    desc.samples = textsOf(archive.getArray("samples"));
    return desc;
}

} // namespace quintfell
