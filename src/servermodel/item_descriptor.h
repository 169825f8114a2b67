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

// The common properties of all items of one type: their class and named values. A value is either a constant or is
// chosen by the item's state, and among several possible ones by its seed. For an unknown name, the functions return
// `otherwise` or nothing.
class ItemDescriptor {
public:
    using Message = std::shared_ptr<const MsgItemsDesc::ClientItemDescriptor>;

    // Another item on which a value may depend. Items never name one, so entries that ask for a target don't apply.
    struct Target {
        std::int32_t type;
        std::int32_t state;
    };

    // The properties of the item for which a value is chosen.
    struct Subject {
        std::int32_t state;
        std::uint8_t seed;
        std::optional<Target> target;
    };

    // Makes a descriptor of class 0 without values.
    ItemDescriptor() = default;
    explicit ItemDescriptor(Message message) { update(std::move(message)); }

    // Replaces all values.
    void update(Message message);

    std::int32_t itemClass() const;

    bool chooseBool(std::string_view id, Subject subject, bool otherwise = false) const;
    std::int32_t chooseInt(std::string_view id, Subject subject, std::int32_t otherwise = 0) const;
    std::optional<std::string> chooseString(std::string_view id, Subject subject) const;
    std::optional<std::string> chooseResource(std::string_view id, Subject subject) const;

    // Returns all values among which the seed would choose.
    std::vector<std::string> chooseResources(std::string_view id, Subject subject) const;

private:
    // At most one of the two pointers is set. They and the keys of the map refer to the message.
    struct Field {
        const MsgItemsDesc::ClientItemDescriptorChooserField* choosers = nullptr;
        const MsgItemsDesc::ClientItemDescriptorCustomField* custom = nullptr;
    };

    Field byId(std::string_view id) const;

    Message m_message;
    std::map<std::string_view, Field> m_fields;
};

} // namespace quintfell
