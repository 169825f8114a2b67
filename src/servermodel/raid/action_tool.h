#pragma once

#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell {

using ToolIds = std::vector<std::int32_t>;

// A kind of tool that the player has in a raid. A chosen tool raises the chance of the next attempt.
class ActionTool final : public TypedItem {
public:
    enum class Kind { THIEF, KILLER, UNIVERSAL };

    ActionTool(ItemPtr item, Kind kind) : TypedItem(std::move(item)), m_kind(kind) {}

    bool helpsThief() const { return m_kind != Kind::KILLER; }
    bool helpsKiller() const { return m_kind != Kind::THIEF; }

    // The increase of a chance, in percent of that chance.
    std::int32_t power() const { return item().num1(); }
    std::int32_t num() const { return item().num2(); }

    // The id of the item at home that sells this tool. A tool without a style uses that item's style.
    std::int32_t originalId() const { return item().num("originalId"); }
    std::string overrideStyle() const { return item().descResource("style"); }

    std::string debug_report() const override;

private:
    Kind m_kind;
};

} // namespace quintfell
