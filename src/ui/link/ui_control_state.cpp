/*
 * Gathers the votes and data that links give during one pass, and reuses the memory of the data
 * list between passes. Every push ends in add(), which takes over the spare vector while its own
 * list is empty. The destructor keeps the larger of the two vectors as the spare, so that the
 * spare has capacity but no elements.
 */
#include "ui/link/ui_control_state.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"

namespace quintfell {

VoteKeys VoteKeys::create(const Archive& archive) {
    return {archive.getBool("showIfTrue"), archive.getBool("hideIfTrue"), archive.getBool("enableIfTrue"),
            archive.getBool("disableIfTrue")};
}

// The memory of the last pass, for use in the next one. A scrolling list makes a pass in every frame.
static std::vector<UIData> spareData;

UIControlState::UIControlState() = default;
UIControlState::UIControlState(UIControlState&&) noexcept = default;

UIControlState::~UIControlState() {
    // Must come before the swap: add() relies on getting an empty list, and leftover elements
    // would turn up as data of the next pass.
    m_data.clear();
    if (m_data.capacity() > spareData.capacity())
        m_data.swap(spareData);
}

// The keys are checked independently, so votes can add up. With showIfTrue and hideIfTrue both
// set, either value of holds makes both visible() and hidden() true, and available() false.
void UIControlState::vote(const VoteKeys& keys, bool holds) {
    if (keys.showIfTrue)
        holds ? show() : hide();
    if (keys.hideIfTrue)
        holds ? hide() : show();
    if (keys.enableIfTrue)
        holds ? enable() : disable();
    if (keys.disableIfTrue)
        holds ? disable() : enable();
}

void UIControlState::pushData(std::string_view text) {
    add(std::string(text));
}

void UIControlState::pushData(const Value& value) {
    if (value.isText() || value.isNone())
        pushData(value.text());
    else if (value.isNumber())
        pushNumber(value.number());
    else if (value.isBool())
        add(UIData(std::in_place_type<bool>, value.boolean()));
    else
        add(UIData(std::in_place_type<Value>, value));
}

void UIControlState::pushNumber(double number) {
    add(UIData(std::in_place_type<double>, number));
}

void UIControlState::add(UIData&& data) {
    if (m_data.empty())
        m_data.swap(spareData);
    m_data.push_back(std::move(data));
}

bool VariantList::pushByIndex(int index, UIControlState& state) const {
    if (index < 0 || index >= std::ssize(m_variants)) {
        Logger::warning(concat("[", m_logName, "] index is out of range: ", index));
        return false;
    }
    // A variant may have several keys, and each one found adds an item in the order of these
    // checks: a "number" of 3 and a "string" of "a" give the text first, then 3.
    const Archive& variant = m_variants[index];
    for (const std::string_view key : {"resource", "string"})
        if (variant.hasKey(key))
            state.pushData(variant.getString(key));
    if (variant.hasKey("color"))
        state.pushData(UIColor{toUInt32(variant.getNumber("color"))});
    if (variant.hasKey("number"))
        state.pushData(variant.getNumber("number"));
    if (variant.hasKey("alpha"))
        state.pushData(UIAlpha{variant.getNumber("alpha")});
    return true;
}

} // namespace quintfell
