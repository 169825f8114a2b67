/*
 * Reads the settings for bots and makes up a player's name, avatar and level from a seed. All
 * draws come from one generator, so their number and order are part of the result: one more draw,
 * or another order, would change the bots that the same seeds give.
 */
#include "servermodel/users/bots_config.h"

#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/text/string_utils.h"
#include "protocol/MsgClient.pb.h"
#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <vector>

namespace quintfell {

namespace {

// A resource that isn't a text gives no lines, and that part of the name then stays empty.
std::vector<std::string> linesOfText(std::string_view resId) {
    const IResHandler& text = ResPackManager::getHandlerOrEmpty(resId);
    return text.isText() ? StringUtils::splitMultiline(text.asText()) : std::vector<std::string>{};
}

// Draws a number also for an empty list, so that the later draws don't depend on it.
std::string drawOneOf(std::span<const std::string> texts, LCRandom& random) {
    // The upper end is exclusive, so the index stays within a list that isn't empty.
    const std::int32_t index = random.range32(0, static_cast<std::int32_t>(texts.size()));
    return texts.empty() ? "" : texts[index];
}

} // namespace

BotsConfig BotsConfig::read(const Archive& users) {
    const Archive bots = users.getDesc("bots");
    return {.levelMin = bots.getNumber("levelMin"),
            .levelMax = bots.getNumber("levelMax"),
            .names = bots.getString("names"),
            .surnames = bots.getString("surnames")};
}

MsgClient::UserInfo BotsConfig::generate(std::uint32_t seed, std::int32_t referenceLevel,
                                         std::span<const std::string> avatars) const {
    LCRandom random(seed);
    const std::string name = drawOneOf(linesOfText(names), random);
    const std::string surname = drawOneOf(linesOfText(surnames), random);

    MsgClient::UserInfo info;
    // Trimming removes the space that is left over when the name or the surname is empty.
    info.set_name(std::string(StringUtils::trim(concat(name, " ", surname))));
    info.set_avatar(drawOneOf(avatars, random));

    const double reference = referenceLevel;
    // The range reaches at least one level to each side of the reference, but not below 1. With
    // factors 0.5 and 1.5, level 10 gives 5 to 15, and level 1 gives 1 to 2.
    const std::int32_t low = toInt32(std::max(1.0, std::min(reference * levelMin, reference - 1)));
    const std::int32_t high = toInt32(std::max<double>(low, std::max(reference * levelMax, reference + 1)));
    auto& level = *info.add_additional();
    // UserDescription::updateFromUserInfo() finds the level by this id.
    level.set_id("level");
    // One is added because the upper end is exclusive: 5 to 15 is drawn as range32(5, 16). If the
    // sum wraps around, the outer max() keeps the range from being reversed.
    level.add_num(random.range32(low, std::max(low, wrappedSum(high, 1))));
    return info;
}

} // namespace quintfell
