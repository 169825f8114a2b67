#pragma once

#include "protocol/messages.h"

#include <string>
#include <string_view>

namespace quintfell {

// A message type goes by its group and its name, as in "com.brasswick.core.protocol.MsgNetwork::PeerPing". On the
// wire a "$" stands between them.
std::string messageClassName(const google::protobuf::Message& message);
std::string wireName(const google::protobuf::Message& message);
std::string classNameOfWireName(std::string_view wireName);

// The empty message of a type, to make new ones from; null when there is no such type.
const google::protobuf::Message* findMessageClass(std::string_view className);

// The server expects every plain field, also those that were never set.
std::string encodeMessage(const google::protobuf::Message& message);

// Messages as people read and write them. Reading throws DataError.
std::string messageToJson(const google::protobuf::Message& message);
void readMessage(std::string_view json, google::protobuf::Message& message);

} // namespace quintfell
