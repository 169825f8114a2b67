#include "bindings/reward_words.h"

#include "core/math/numbers.h"
#include "core/text/string_utils.h"

namespace quintfell {

namespace {

const EarnableDesc& descOfGoods(const EarnableDesc& desc) {
    return desc;
}

const EarnableDesc& descOfGoods(const ItemUnit& unit) {
    return unit.desc();
}

template <class Goods>
std::vector<UIWord<const Goods*, Query>> goodsWords() {
    return {
        {"icon40", [](auto& goods, Query& q) { q.push(descOfGoods(goods).icon40); }},
        {"icon56", [](auto& goods, Query& q) { q.push(descOfGoods(goods).icon56); }},
        {"icon80", [](auto& goods, Query& q) { q.push(descOfGoods(goods).icon80); }},
        {"name", [](auto& goods, Query& q) { q.push(descOfGoods(goods).name); }},
        {"description", [](auto& goods, Query& q) { q.push(descOfGoods(goods).description); }},
    };
}

} // namespace

void pushDelta(int delta, Query& q) {
    q.push(StringUtils::deltaToString(delta));
}

void pushDeltaColor(int delta, Query& q) {
    q.push(UIColor{toUInt32(q.number(delta > 0 ? "positiveColor" : "negativeColor"))});
}

void pushTip(const EarnableDesc& desc, Query& q) {
    q.push(UITooltip{"default", desc.description});
}

std::vector<UIWord<const EarnableDesc*, Query>> earnableWords() {
    return goodsWords<EarnableDesc>();
}

std::vector<UIWord<const ItemUnit*, Query>> rewardWords() {
    auto words = goodsWords<ItemUnit>();
    words.push_back({"num", [](auto& unit, Query& q) { q.push(unit.num()); }});
    words.push_back({"asDelta", [](auto& unit, Query& q) { pushDelta(unit.num(), q); }});
    words.push_back({"color", [](auto& unit, Query& q) { pushDeltaColor(unit.num(), q); }});
    words.push_back({"isMulti", [](auto& unit, Query& q) { q.vote(unit.num() != 1); }});
    return words;
}

} // namespace quintfell
