#pragma once

#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell {

using ToolIds = std::vector<std::int32_t>;

// A kind of tool that the player holds in a raid. One that is chosen raises the chance of the next attempt.
class ActionTool final : public TypedItem {
public:
    enum class Kind { THIEF, KILLER, UNIVERSAL };

    ActionTool(ItemPtr item, Kind kind) : TypedItem(std::move(item)), m_kind(kind) {}

    bool helpsThief() const { return m_kind != Kind::KILLER; }
    bool helpsKiller() const { return m_kind != Kind::THIEF; }

    // By how many percent of itself a chance grows.
    std::int32_t power() const { return item().num1(); }
    std::int32_t num() const { return item().num2(); }

    // The id of the pack at home in which it is sold. Without a style of its own it has that of the pack.
    std::int32_t originalId() const { return item().num("originalId"); }
    std::string overrideStyle() const { return item().descResource("style"); }

    std::string debug_report() const override;

private:
    Kind m_kind;
};

} // namespace quintfell
