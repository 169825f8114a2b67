/*
 * Converts goods between their names in numbers.yaml and the packed types of the messages. Both
 * directions rest on packedTypeOf, which builds the type from the goods table; nameOfGoods packs
 * each kind there until one matches, and returns nothing if none does.
 */
#include "sandbox/rules/goods.h"

#include "protocol/MsgConfig.pb.h"
#include "protocol/home_numbers.h"
#include "protocol/item_type.h"

namespace quintfell::rules {

std::int32_t Amount::packedType() const {
    return packedTypeOf(name);
}

void Amount::describe(MsgConfig::ProtoItemUnit& unit) const {
    unit.set_packed_type(packedType());
    unit.set_num(num);
}

Goods goodsOf(const Numbers& amounts) {
    Goods goods;
    for (const Numbers& amount : amounts.entries())
        goods.push_back({amount.key(), amount.integer()});
    return goods;
}

std::int32_t packedTypeOf(std::string_view name) {
    const Numbers kind = numbers("goods")[name];
    // A kind without a piece gets NO_TYPE_SUB_INDEX in its place.
    return ItemType::packType(static_cast<std::int32_t>(HOME_ITEM_TYPE_NAMES.fromStr(kind["type"].text())),
                              kind.integerOr("piece", ItemType::NO_TYPE_SUB_INDEX));
}

std::optional<std::string> nameOfGoods(std::int32_t packedType) {
    for (const Numbers& kind : numbers("goods").entries())
        if (packedTypeOf(kind.key()) == packedType)
            return kind.key();
    return std::nullopt;
}

std::string styleOfGoods(std::string_view name) {
    return concat("conf_goods_", name);
}

// 5 of type A and 3 of type B become {A, 5, B, 3}.
std::vector<std::int32_t> pairsOf(const Goods& goods) {
    std::vector<std::int32_t> pairs;
    for (const Amount& amount : goods)
        pairs.insert(pairs.end(), {amount.packedType(), amount.num});
    return pairs;
}

} // namespace quintfell::rules
