#pragma once

#include "protocol/messages.h"

#include <string>
#include <string_view>

namespace quintfell {

// The class name of a message is its group and its type, as in "com.brasswick.core.protocol.MsgNetwork::PeerPing". The
// name that is sent to the server has a "$" in place of the "::".
std::string messageClassName(const google::protobuf::Message& message);
std::string wireName(const google::protobuf::Message& message);
std::string classNameOfWireName(std::string_view wireName);

// Returns an empty message of the class, whose New() makes further ones, or null if there is no such class.
const google::protobuf::Message* findMessageClass(std::string_view className);

// Writes every plain field, also those that were never set, because the server expects them.
std::string encodeMessage(const google::protobuf::Message& message);

// Converts messages to and from JSON, for logs and tests. Reading throws DataError.
std::string messageToJson(const google::protobuf::Message& message);
void readMessage(std::string_view json, google::protobuf::Message& message);

} // namespace quintfell
