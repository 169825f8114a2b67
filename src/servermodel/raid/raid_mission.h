#pragma once

#include "core/text/concat.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>

namespace quintfell {

// The progress of a raid: the current room, the keys to the next one, and the number of failed thefts.
class RaidMission final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t failsNum() const { return item().num1(); }
    std::int32_t allowedFails() const { return item().num2(); }
    std::int32_t roomIdx() const { return item().num("roomIdx"); }
    std::int32_t keysFound() const { return item().num("keysFound"); }
    std::int32_t keysRequired() const { return item().num("keysRequired"); }

    bool hasNextRoom() const { return keysRequired() != 0; }
    bool canGoToNextRoom() const { return hasNextRoom() && keysRequired() <= keysFound(); }

    // Sends the request even if keys are missing, because the server decides.
    void goToNextRoom() { send(action(ActionChoice::Activate)); }

    std::string debug_report() const override {
        return concat("RaidMission: id=", id(), " fails=", failsNum(), " allowed=", allowedFails());
    }
};

} // namespace quintfell
