#pragma once

#include "protocol/messages.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// What the items of one type have in common: their class, and named values. A value is a constant, or is chosen for
// each item by its state and, among equals, by its seed. An unknown name reads as false, 0 or none.
class ItemDescriptor {
public:
    using Message = std::shared_ptr<const MsgItemsDesc::ClientItemDescriptor>;

    // Another item that a value may depend on, such as the cat that is to get a medicine.
    struct Target {
        std::int32_t type;
        std::int32_t state;
    };

    // For whom a value is chosen.
    struct Subject {
        std::int32_t state;
        std::uint8_t seed;
        std::optional<Target> target;
    };

    // Of class 0, without values.
    ItemDescriptor() = default;
    explicit ItemDescriptor(Message message) { update(std::move(message)); }

    // Replaces all values.
    void update(Message message);

    std::int32_t itemClass() const;

    bool chooseBool(std::string_view id, Subject subject, bool otherwise = false) const;
    std::int32_t chooseInt(std::string_view id, Subject subject, std::int32_t otherwise = 0) const;
    std::optional<std::string> chooseString(std::string_view id, Subject subject) const;
    std::optional<std::string> chooseResource(std::string_view id, Subject subject) const;

    // All those among which the seed would choose.
    std::vector<std::string> chooseResources(std::string_view id, Subject subject) const;

private:
    // At most one of the two. They point into the message, as do the keys of the map.
    struct Field {
        const MsgItemsDesc::ClientItemDescriptorChooserField* choosers = nullptr;
        const MsgItemsDesc::ClientItemDescriptorCustomField* custom = nullptr;
    };

    Field byId(std::string_view id) const;

    Message m_message;
    std::map<std::string_view, Field> m_fields;
};

} // namespace quintfell
