/*
 * Converts item ids to and from text, with the raid bit as a leading "r".
 */
#include "protocol/item_id.h"

#include "core/text/string_utils.h"

namespace quintfell::ItemId {

std::string prettify(std::int32_t id) {
    return concat(isRaidItem(id) ? "r" : "", id & ~RAID_BIT);
}

std::int32_t parsePretty(std::string_view text) {
    if (!text.starts_with('r'))
        return StringUtils::safeParseInt(text, 0);
    const std::int32_t number = StringUtils::safeParseInt(text.substr(1), 0);
    // Without the check, "r0" would become the bare raid bit, which isn't 0.
    return number == 0 ? 0 : number | RAID_BIT;
}

} // namespace quintfell::ItemId
