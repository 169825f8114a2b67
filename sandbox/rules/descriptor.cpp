/*
 * Fills the protobuf descriptor of one item type through calls that return the object itself and
 * so can be chained. The constructor appends the descriptor to the list and each later call writes
 * into it through m_desc, so the list must outlive this object. Values that may depend on the
 * state go into chooser fields, plain integers into custom fields.
 */
#include "sandbox/rules/descriptor.h"

#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/chooser_op.h"

namespace quintfell::rules {

static void chooseInState(auto& chooser, std::int32_t state, const auto& value) {
    chooser.set_state(state);
    chooser.add_entries()->add_value(value);
    chooser.add_predicates()->set_operation(static_cast<std::int32_t>(ChooserOp::Absolute));
}

MsgItemsDesc::ClientItemDescriptor& Descriptor::addTo(MsgItemsDesc::ClientItemDescriptorList& list, std::int32_t type,
                                                      std::int32_t itemClass) {
    MsgItemsDesc::ClientItemDescriptor& desc = *list.add_descs();
    desc.set_type(type);
    desc.set_item_class(itemClass);
    return desc;
}

Descriptor& Descriptor::resource(const std::string& id, const std::string& resourceId, std::int32_t state) {
    chooseInState(*field(id).add_ch_resource(), state, resourceId);
    return *this;
}

// The states {2, 3} give one field with two choosers. An empty list adds no field at all.
Descriptor& Descriptor::flag(const std::string& id, const std::vector<std::int32_t>& statesWhereTrue) {
    for (const std::int32_t state : statesWhereTrue)
        chooseInState(*field(id).add_ch_bool(), state, true);
    return *this;
}

// Doesn't look for an earlier entry, so using an id twice gives two entries.
Descriptor& Descriptor::integer(const std::string& id, std::int32_t value) {
    MsgItemsDesc::ClientItemDescriptorCustomField& custom = *m_desc.add_customs();
    custom.set_id(id);
    custom.set_num(value);
    return *this;
}

Descriptor& Descriptor::text(const std::string& id, const std::string& value) {
    chooseInState(*field(id).add_ch_string(), ANY_STATE, value);
    return *this;
}

// Reuses the field with this id, so that values for different states end up in one field.
MsgItemsDesc::ClientItemDescriptorChooserField& Descriptor::field(const std::string& id) {
    for (MsgItemsDesc::ClientItemDescriptorChooserField& known : *m_desc.mutable_choosers())
        if (known.id() == id)
            return known;
    MsgItemsDesc::ClientItemDescriptorChooserField& added = *m_desc.add_choosers();
    added.set_id(id);
    return added;
}

} // namespace quintfell::rules
