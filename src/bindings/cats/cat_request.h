#pragma once

#include "core/collection/object_picker.h"
#include "servermodel/config/game_options.h"
#include "servermodel/home/home_cat.h"
#include "ui/link/ui_data.h"

#include <string>

namespace quintfell {

// Returns the data that shows a cat in a "ui/cat". If the id is new and there is a direction, the cat walks in while
// the previous one walks out.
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
