/*
 * Builds the list of possible prizes from the shared config and lets its entries change places at
 * random intervals. The first promoElementsNum entries count as shown, the others as hidden. After
 * start, a tick that finds the timer finished makes at most one swap and starts the timer again.
 */
#include "game/modules/lucky_box_promo.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/text/concat.h"
#include "protocol/MsgConfig.pb.h"

#include <algorithm>

namespace quintfell {

static int drawWholeNumber(double from, double below) {
    return toInt32(RandomUtils::numberRange(from, below));
}

LuckyBoxPromo::Config LuckyBoxPromo::Config::read(const Archive& archive) {
    return {archive.getNumber("promoPeriodMin"), archive.getNumber("promoPeriodMax"),
            archive.getInteger("promoElementsNum")};
}

void LuckyBoxPromo::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    m_list.clear();
    for (const std::int32_t type : config.lucky_box_reward_type()) {
        if (const EarnableDesc* desc = styles.findDesc(type))
            m_list.push_back(desc);
        else
            Logger::warning(concat("[LuckyBoxManager] style not found: ", type));
    }
    // Puts a random entry of the whole list into each shown slot. The bound covers short lists
    // too: with 3 entries and 5 slots it ends after 3, and an empty list draws nothing.
    for (int slot = 0; slot < std::min(m_config->promoElementsNum, size()); ++slot)
        std::swap(m_list[slot], m_list[drawWholeNumber(0, size())]);
}

const EarnableDesc* LuckyBoxPromo::find(int index) const {
    return entry(m_list, index);
}

void LuckyBoxPromo::start() {
    m_timer.start(drawWholeNumber(m_config->promoPeriodMin, m_config->promoPeriodMax));
}

bool LuckyBoxPromo::tick() {
    if (!m_timer.finished())
        return false;
    const int shown = m_config->promoElementsNum;
    // There must be a hidden entry to draw. With 5 shown of 12, a slot from 0 to 4 changes places
    // with one from 5 to 11.
    const bool rotates = shown > 0 && size() > shown;
    if (rotates) {
        m_lastSwapped = drawShownSlot();
        std::swap(m_list[*m_lastSwapped], m_list[drawWholeNumber(shown, size())]);
    }
    start();
    return rotates;
}

// Doesn't return the same slot twice in a row, unless there is only one.
int LuckyBoxPromo::drawShownSlot() const {
    const int shown = m_config->promoElementsNum;
    if (!m_lastSwapped || shown == 1)
        return drawWholeNumber(0, shown);
    // Draws from one slot fewer and steps over the last one. With 5 shown and slot 2 swapped last,
    // the draws 0, 1, 2 and 3 give the slots 0, 1, 3 and 4.
    const int slot = drawWholeNumber(0, shown - 1);
    return slot >= *m_lastSwapped ? slot + 1 : slot;
}

} // namespace quintfell
