/*
 * Names, finds and encodes messages through protobuf's descriptors and reflection, so nothing here
 * depends on a concrete message type. classNameOfWireName() yields the form that
 * findMessageClass() takes, which leads from a wire name to a prototype. encodeMessage() copies
 * the message, lets setUnsetFields() and setDefault() fill the copy, and then serializes it. No
 * state of its own is kept between calls.
 */
#include "protocol/message_coding.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/util/json_util.h>

namespace quintfell {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace {

std::string nameWith(std::string_view separator, const Message& message) {
    std::string name = message.GetDescriptor()->full_name();
    // Protobuf joins all parts with dots, so the last dot is the one between group and type. The
    // full name must contain a dot, or else replace() throws std::out_of_range.
    return name.replace(name.rfind('.'), 1, separator);
}

bool isLetterOrDigit(char character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z') ||
           (character >= '0' && character <= '9');
}

// Stores the value that the field would return anyway. The point is the side effect: in a field
// that tracks presence, a set default counts as present and is therefore serialized.
void setDefault(Message& message, const FieldDescriptor* field) {
    const Reflection& fields = *message.GetReflection();
    switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
        return fields.SetInt32(&message, field, field->default_value_int32());
    case FieldDescriptor::CPPTYPE_UINT32:
        return fields.SetUInt32(&message, field, field->default_value_uint32());
    case FieldDescriptor::CPPTYPE_INT64:
        return fields.SetInt64(&message, field, field->default_value_int64());
    case FieldDescriptor::CPPTYPE_UINT64:
        return fields.SetUInt64(&message, field, field->default_value_uint64());
    case FieldDescriptor::CPPTYPE_DOUBLE:
        return fields.SetDouble(&message, field, field->default_value_double());
    case FieldDescriptor::CPPTYPE_FLOAT:
        return fields.SetFloat(&message, field, field->default_value_float());
    case FieldDescriptor::CPPTYPE_BOOL:
        return fields.SetBool(&message, field, field->default_value_bool());
    case FieldDescriptor::CPPTYPE_STRING:
        return fields.SetString(&message, field, field->default_value_string());
    case FieldDescriptor::CPPTYPE_ENUM:
        return fields.SetEnum(&message, field, field->default_value_enum());
    case FieldDescriptor::CPPTYPE_MESSAGE:
        // An unset sub-message stays absent. Creating it could go on forever with a type that
        // contains itself.
        return;
    }
}

void setUnsetFields(Message& message) {
    const Reflection& fields = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        const bool holdsMessages = field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
        // Repeated fields must be sorted out first, because HasField() may only be called on
        // singular ones. Their plain elements are always written, so only messages need a visit.
        if (field->is_repeated()) {
            for (int at = 0; holdsMessages && at < fields.FieldSize(message, field); ++at)
                setUnsetFields(*fields.MutableRepeatedMessage(&message, field, at));
        } else if (!fields.HasField(message, field)) {
            setDefault(message, field);
        } else if (holdsMessages) {
            setUnsetFields(*fields.MutableMessage(&message, field));
        }
    }
}

} // namespace

std::string messageClassName(const Message& message) {
    return nameWith("::", message);
}

std::string wireName(const Message& message) {
    return nameWith("$", message);
}

// Turns each run of other characters into one dot and then the last dot into "::". So
// "a.MsgNetwork$PeerPing" becomes "a.MsgNetwork.PeerPing" and then "a.MsgNetwork::PeerPing". A
// name without a separator comes back unchanged.
std::string classNameOfWireName(std::string_view wireName) {
    std::string name;
    for (const char character : wireName)
        if (isLetterOrDigit(character))
            name += character;
        else if (!name.ends_with('.'))
            name += '.';
    // A dot at the end would otherwise become the "::" and leave the type name empty.
    if (name.ends_with('.'))
        name.pop_back();
    if (const std::size_t last = name.rfind('.'); last != std::string::npos)
        name.replace(last, 1, "::");
    return name;
}

const Message* findMessageClass(std::string_view className) {
    const std::size_t separator = className.rfind("::");
    // The pool also contains the protobuf library's own message types.
    if (separator == std::string_view::npos || !className.starts_with("com.brasswick."))
        return nullptr;
    const google::protobuf::Descriptor* type =
        google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(
            concat(className.substr(0, separator), '.', className.substr(separator + 2)));
    // The factory owns the prototype, so callers must not delete it.
    return type ? google::protobuf::MessageFactory::generated_factory()->GetPrototype(type) : nullptr;
}

std::string encodeMessage(const Message& message) {
    // The fields are filled in a copy, because the caller's message is const and may be shared.
    const std::unique_ptr<Message> whole(message.New());
    whole->CopyFrom(message);
    setUnsetFields(*whole);
    return whole->SerializeAsString();
}

std::string messageToJson(const Message& message) {
    std::string json;
    google::protobuf::util::MessageToJsonString(message, &json);
    return json;
}

void readMessage(std::string_view json, Message& message) {
    // The default options don't ignore unknown fields, so a misspelled name in the JSON is an
    // error too.
    const auto status = google::protobuf::util::JsonStringToMessage({json.data(), json.size()}, &message);
    if (!status.ok())
        throw DataError("no " + messageClassName(message) + ": " + status.ToString());
}

} // namespace quintfell
