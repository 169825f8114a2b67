/*
 * Turns a descriptor message into a lookup by name and picks the value that suits an item.
 * update() indexes the message's fields, and the choose functions find theirs through byId().
 * Integers and strings may come straight from a custom field's constant. Otherwise valuesOrNull()
 * narrows a chooser field by state and then by predicate, and chooseAmong() picks one of the
 * remaining values by seed. The same subject gets the same value until the next update().
 */
#include "servermodel/item_descriptor.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/chooser_op.h"

#include <algorithm>

namespace quintfell {

namespace {

// Returns whether the given number is the asked one. If 0 is asked, every number fits.
bool fits(std::int32_t asked, std::int32_t given) {
    return asked == 0 || asked == given;
}

bool predicateHolds(const MsgItemsDesc::ChooserOp& predicate, const std::optional<ItemDescriptor::Target>& target) {
    switch (ChooserOp{predicate.operation()}) {
    case ChooserOp::Absolute:
        return true;
    case ChooserOp::ByTarget:
        // Without a target this is false even if both registers are 0. With a target, registers 5
        // and 0 match type 5 in every state.
        return target && fits(predicate.reg1(), target->type) && fits(predicate.reg2(), target->state);
    default:
        Logger::error(concat("[Chooser][chooseIndex][Unknown predicate operation][", predicate.operation(), "]"));
        return false;
    }
}

// Uses only the first chooser for the state, and in it the entry of the first predicate that is true.
template <class Choosers>
auto valuesOrNull(const Choosers& choosers, const ItemDescriptor::Subject& subject)
    -> decltype(&choosers[0].entries(0).value()) {
    // A chooser with state 0 fits every state, so it hides those after it. If the chooser found
    // here yields nothing, later ones aren't tried.
    const auto chooser = std::find_if(choosers.begin(), choosers.end(),
                                      [&](const auto& candidate) { return fits(candidate.state(), subject.state); });
    if (chooser == choosers.end())
        return nullptr;

    const auto& predicates = chooser->predicates();
    const auto holds = [&](const auto& predicate) { return predicateHolds(predicate, subject.target); };
    const int index = std::find_if(predicates.begin(), predicates.end(), holds) - predicates.begin();
    // The index equals the number of predicates if none holds, and there may be fewer entries than
    // predicates. Both cases give null.
    return index < std::min(predicates.size(), chooser->entries_size()) ? &chooser->entries(index).value() : nullptr;
}

template <class Result, class Choosers>
std::optional<Result> chooseAmong(const Choosers& choosers, const ItemDescriptor::Subject& subject) {
    const auto* values = valuesOrNull(choosers, subject);
    // An empty list must end here, because the modulo below would divide by zero. With seed 7 and
    // 3 values, the value at index 1 is chosen.
    if (!values || values->empty())
        return std::nullopt;
    return (*values)[subject.seed % values->size()];
}

} // namespace

void ItemDescriptor::update(Message message) {
    // The keys point into the old message's strings, so they go before that message may be freed.
    m_fields.clear();
    m_message = std::move(message);
    for (const auto& field : m_message->choosers())
        m_fields[field.id()] = {.choosers = &field};
    // Runs second, so a custom field replaces a chooser field with the same id.
    for (const auto& field : m_message->customs())
        m_fields[field.id()] = {.custom = &field};
}

std::int32_t ItemDescriptor::itemClass() const {
    return m_message ? m_message->item_class() : 0;
}

// Custom fields aren't consulted for booleans, so a name that has one gives `otherwise`.
bool ItemDescriptor::chooseBool(std::string_view id, Subject subject, bool otherwise) const {
    const Field field = byId(id);
    return field.choosers ? chooseAmong<bool>(field.choosers->ch_bool(), subject).value_or(otherwise) : otherwise;
}

std::int32_t ItemDescriptor::chooseInt(std::string_view id, Subject subject, std::int32_t otherwise) const {
    const Field field = byId(id);
    if (field.custom)
        return field.custom->num();
    if (!field.choosers)
        return otherwise;
    return chooseAmong<std::int32_t>(field.choosers->ch_int(), subject).value_or(otherwise);
}

std::optional<std::string> ItemDescriptor::chooseString(std::string_view id, Subject subject) const {
    const Field field = byId(id);
    if (field.custom)
        return field.custom->str();
    return field.choosers ? chooseAmong<std::string>(field.choosers->ch_string(), subject) : std::nullopt;
}

std::optional<std::string> ItemDescriptor::chooseResource(std::string_view id, Subject subject) const {
    const Field field = byId(id);
    return field.choosers ? chooseAmong<std::string>(field.choosers->ch_resource(), subject) : std::nullopt;
}

std::vector<std::string> ItemDescriptor::chooseResources(std::string_view id, Subject subject) const {
    const Field field = byId(id);
    const auto* values = field.choosers ? valuesOrNull(field.choosers->ch_resource(), subject) : nullptr;
    return values ? std::vector<std::string>(values->begin(), values->end()) : std::vector<std::string>();
}

ItemDescriptor::Field ItemDescriptor::byId(std::string_view id) const {
    const auto found = m_fields.find(id);
    return found != m_fields.end() ? found->second : Field{};
}

} // namespace quintfell
