/*
 * Turns packed types and amounts from the server into units with a description, dropping those for
 * which the styles library finds none.
 */
#include "servermodel/config/item_unit.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "servermodel/config/styles_lib.h"
#include "servermodel/item.h"

namespace quintfell {

std::optional<ItemUnit> ItemUnit::tryCreate(std::int32_t packedType, std::int32_t num, const StylesLib& styles) {
    if (const EarnableDesc* desc = styles.findDesc(packedType))
        return ItemUnit(packedType, num, *desc);
    Logger::warning(concat("[ItemUnit][tryCreate] style not found: ", packedType));
    return std::nullopt;
}

void ItemUnit::tryAppend(ItemUnits& units, std::int32_t packedType, std::int32_t num, const StylesLib& styles) {
    if (const auto unit = tryCreate(packedType, num, styles))
        units.push_back(*unit);
}

ItemUnits ItemUnit::rewardFromItem(const Item& item, const StylesLib& styles) {
    ItemUnits units;
    for (int index = 0; index < 3; ++index) {
        const std::int32_t packedType = item.num(concat("rewardType", index));
        const std::int32_t num = item.num(concat("rewardNum", index));
        // A slot counts only if both numbers are nonzero. With type 7 and amount 2 in slot 0 and
        // zeros in the others, the result is one unit, and the empty slots cause no warning.
        if (packedType != 0 && num != 0)
            tryAppend(units, packedType, num, styles);
    }
    return units;
}

} // namespace quintfell
