/*
 * Builds the reports of the player's counters, the offer to refill energy, and the access to a
 * collection's pieces, whose amounts lie in one item.
 */
#include "servermodel/home/counters.h"

#include "core/text/concat.h"
#include "protocol/home_numbers.h"
#include "protocol/item_type.h"

namespace quintfell {

std::string MaterialCounter::debug_report() const {
    return concat(reportAs(m_debugName), " num=", num());
}

TimerBoost Energy::refillBoost() {
    const auto self = share(*this);
    // Both callbacks go back to the item when called, so the price is the current one, not that of
    // the moment when the offer was made.
    return {.priceCoins = [self] { return self->refillPriceCoins(); }, .boost = [self] { self->send(self->action()); }};
}

std::string Energy::debug_report() const {
    return concat(reportAs("Energy"), " num=", num(), " max=", max());
}

std::string PlayerLevel::debug_report() const {
    return concat(reportAs("PlayerLevel"), " level=", level(), " expNum=", expNum(), " expNext=", expNext());
}

std::int32_t Collection::packedType(int piece) const {
    // The item's type is that of the whole collection; packed with the piece's index it names a
    // single kind of goods.
    return ItemType::packType(type(), piece);
}

std::int32_t Collection::num(int piece) const {
    // Piece 3 is read from "num3"; indexes start at 0.
    return item().num(concat("num", piece));
}

std::string Collection::debug_report() const {
    std::string report = concat(reportAs("Collection"), " type=", HOME_ITEM_TYPE_NAMES.toStr(HomeItemType{type()}));
    // Amounts 1, 0, 2, 0 and 0 give "[1,0,2,0,0]".
    for (int piece = 0; piece < PIECES_NUM; ++piece)
        report += concat(piece == 0 ? "[" : ",", num(piece));
    return report + "]";
}

} // namespace quintfell
