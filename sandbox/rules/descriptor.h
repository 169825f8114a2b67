#pragma once

#include "protocol/messages.h"

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell::rules {

// Writes what the items of one type have in common. A value may depend on an item's state; states count from 1.
class Descriptor {
public:
    static constexpr std::int32_t ANY_STATE = 0;

    template <class AnyType, class AnyClass>
    Descriptor(MsgItemsDesc::ClientItemDescriptorList& list, AnyType type, AnyClass itemClass)
        : m_desc(addTo(list, static_cast<std::int32_t>(type), static_cast<std::int32_t>(itemClass))) {}

    Descriptor& resource(const std::string& id, const std::string& resourceId, std::int32_t state = ANY_STATE);
    Descriptor& flag(const std::string& id, const std::vector<std::int32_t>& statesWhereTrue);
    Descriptor& integer(const std::string& id, std::int32_t value);
    Descriptor& text(const std::string& id, const std::string& value);

private:
    static MsgItemsDesc::ClientItemDescriptor& addTo(MsgItemsDesc::ClientItemDescriptorList& list, std::int32_t type,
                                                     std::int32_t itemClass);
    MsgItemsDesc::ClientItemDescriptorChooserField& field(const std::string& id);

    MsgItemsDesc::ClientItemDescriptor& m_desc;
};

} // namespace quintfell::rules
