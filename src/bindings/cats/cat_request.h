#pragma once

#include "core/collection/object_picker.h"
#include "servermodel/config/game_options.h"
#include "servermodel/home/home_cat.h"
#include "ui/link/ui_data.h"

#include <string>

namespace quintfell {

// A cat as a "ui/cat" takes it. With another id and a direction it walks in while the one before walks out.
inline UICatUpdateRequest catRequest(std::string species, int level, int id, SwitchDirection direction) {
    const char* way = direction == SwitchDirection::NEXT   ? "next"
                      : direction == SwitchDirection::PREV ? "prev"
                                                           : "none";
    return {std::move(species), GameOptions::catScaleByLevel(level), id, way};
}

inline UICatUpdateRequest catRequest(const HomeCat& cat, SwitchDirection direction) {
    return catRequest(cat.speciesName(), cat.level(), cat.id(), direction);
}

} // namespace quintfell
