#include "world/cat/cat_animation_desc.h"

namespace quintfell {

CatAnimationDesc CatAnimationDesc::create(const Archive& archive) {
    const bool cyclic = archive.getBool("cyclic");
    return {.animation = CatResourceSelector(archive.getDesc("animation")),
            .effect = CatResourceSelector(archive.getDesc("effect")),
            .animationCyclic = cyclic,
            .effectCyclic = archive.getBool("effectCyclic", cyclic),
            .hitArea = archive.getRectangle("hitArea"),
            .sound = archive.getString("sound")};
}

} // namespace quintfell
