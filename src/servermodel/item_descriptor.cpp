#include "servermodel/item_descriptor.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/chooser_op.h"

#include <algorithm>

namespace quintfell {

namespace {

bool predicateHolds(const MsgItemsDesc::ChooserOp& predicate) {
    const auto operation = static_cast<ChooserOp>(predicate.operation());
    // The client never chooses with a target.
    if (operation != ChooserOp::Absolute && operation != ChooserOp::ByTarget)
        Logger::error(concat("[Chooser][chooseIndex][Unknown predicate operation][", predicate.operation(), "]"));
    return operation == ChooserOp::Absolute;
}

// The first chooser that fits the state decides alone, by the entry of its first predicate that holds.
template <class Result, class Choosers>
std::optional<Result> chooseAmong(const Choosers& choosers, ItemDescriptor::Subject subject) {
    const auto chooser = std::find_if(choosers.begin(), choosers.end(), [&](const auto& candidate) {
        return candidate.state() == 0 || candidate.state() == subject.state;
    });
    if (chooser == choosers.end())
        return std::nullopt;

    const auto& predicates = chooser->predicates();
    const int index = std::find_if(predicates.begin(), predicates.end(), predicateHolds) - predicates.begin();
    if (index == predicates.size() || index >= chooser->entries_size())
        return std::nullopt;

    const auto& values = chooser->entries(index).value();
    if (values.empty())
        return std::nullopt;
    return values[subject.seed % values.size()];
}

} // namespace

void ItemDescriptor::update(Message message) {
    m_fields.clear();
    m_message = std::move(message);
    for (const auto& field : m_message->choosers())
        m_fields[field.id()] = {.choosers = &field};
    for (const auto& field : m_message->customs())
        m_fields[field.id()] = {.custom = &field};
}

std::int32_t ItemDescriptor::itemClass() const {
    return m_message ? m_message->item_class() : 0;
}

bool ItemDescriptor::chooseBool(std::string_view id, Subject subject) const {
    const Field field = byId(id);
    return field.choosers && chooseAmong<bool>(field.choosers->ch_bool(), subject).value_or(false);
}

std::int32_t ItemDescriptor::chooseInt(std::string_view id, Subject subject) const {
    const Field field = byId(id);
    if (field.custom)
        return field.custom->num();
    return field.choosers ? chooseAmong<std::int32_t>(field.choosers->ch_int(), subject).value_or(0) : 0;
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

ItemDescriptor::Field ItemDescriptor::byId(std::string_view id) const {
    const auto found = m_fields.find(id);
    return found != m_fields.end() ? found->second : Field{};
}

} // namespace quintfell
