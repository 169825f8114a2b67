/*
 * Checks how protocol messages are named and coded. Names from the wire are turned into class
 * names, which find the message class. Encoding writes unset single fields with their defaults,
 * whereas parsing fills in nothing, and the JSON form is meant for people.
 */
#include "core/serialization/byte_reader.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/message_coding.h"

#include <gmock/gmock.h>

namespace quintfell {

using namespace std::string_literals;

// In a wire name "$" or "//" stands before the message, where the class name has "::". A single
// slash becomes a dot, and a "$" at the end is dropped.
TEST(MessageCoding, EveryGroupIsFoundByTheNameOnTheWire) {
    const std::pair<const char*, const char*> cases[] = {
        {"com.brasswick.core.protocol.MsgNetwork$PeerPing", "com.brasswick.core.protocol.MsgNetwork::PeerPing"},
        {"com.brasswick.core.protocol.MsgClient$LoginReply$", "com.brasswick.core.protocol.MsgClient::LoginReply"},
        {"com/brasswick/core/protocol/MsgClient//DummyMessageList",
         "com.brasswick.core.protocol.MsgClient::DummyMessageList"},
        {"com.brasswick.core.protocol.MsgShared$Variant", "com.brasswick.core.protocol.MsgShared::Variant"},
        {"com.brasswick.core.protocol.MsgItems$ItemList", "com.brasswick.core.protocol.MsgItems::ItemList"},
        {"com.brasswick.core.protocol.MsgItemsDesc$ChooserOp", "com.brasswick.core.protocol.MsgItemsDesc::ChooserOp"},
        {"com.brasswick.quintfell.protocol.MsgConfig$DummyMessageList",
         "com.brasswick.quintfell.protocol.MsgConfig::DummyMessageList"},
        {"com.brasswick.quintfell.protocol.MsgRaidShared$ProtoRaidResult",
         "com.brasswick.quintfell.protocol.MsgRaidShared::ProtoRaidResult"},
        {"com.brasswick.quintfell.protocol.MsgTournamentShared$BatchReply",
         "com.brasswick.quintfell.protocol.MsgTournamentShared::BatchReply"},
        {"com.brasswick.quintfell.protocol.MsgMatchingShared$MatchingError",
         "com.brasswick.quintfell.protocol.MsgMatchingShared::MatchingError"},
        {"com.brasswick.quintfell.protocol.MsgFriendsShared$ProtoFriendList",
         "com.brasswick.quintfell.protocol.MsgFriendsShared::ProtoFriendList"},
        {"com.brasswick.quintfell.protocol.MsgCheats$Spawn", "com.brasswick.quintfell.protocol.MsgCheats::Spawn"},
    };
    for (const auto& [wire, className] : cases) {
        EXPECT_EQ(classNameOfWireName(wire), className);
        const google::protobuf::Message* message = findMessageClass(className);
        ASSERT_TRUE(message) << className;
        EXPECT_EQ(messageClassName(*message), className);
        // The spelling that wireName chooses isn't compared. It only has to lead back to the same
        // class.
        EXPECT_EQ(classNameOfWireName(wireName(*message)), className);
    }
    for (const char* const unknown :
         {"", "::", "Variant", "google.protobuf::FileDescriptorProto", "com.brasswick.core.protocol.MsgClient::Nobody"})
        EXPECT_FALSE(findMessageClass(unknown)) << unknown;
}

TEST(MessageCoding, UnsetFieldsTravelWithTheirDefaults) {
    MsgClient::LoginByToken login;
    login.set_token("ä");
    // 0A 02 is field 1 with two bytes, the UTF-8 form of "ä". 10 00 is field 2, which nobody set.
    // The suffix s is needed because a plain literal would end at the zero byte.
    EXPECT_EQ(encodeMessage(login), "\x0A\x02ä\x10\x00"s);
    login.mutable_device_info()->set_platform("A");
    // 1A 09 opens the nested message: three bytes for "A" and two for each of its three empty
    // fields make 9. The literal is split before "A", which is a hexadecimal digit and would
    // otherwise join the escape \x01.
    EXPECT_EQ(encodeMessage(login), "\x0A\x02ä\x10\x00\x1A\x09\x0A\x01"
                                    "A\x12\x00\x1A\x00\x22\x00"s);
    // The defaults go only into the bytes; the message that was passed in keeps its unset fields.
    EXPECT_FALSE(login.has_skip_context());

    MsgItems::ApplyAction action;
    action.set_item(static_cast<std::uint32_t>(-1));
    const std::string code = encodeMessage(action);
    // 08 00 is the first field, unset and so written as 0. The item has all 32 bits set, which
    // takes five bytes at seven bits each.
    EXPECT_EQ(code.substr(0, 8), "\x08\x00\x10\xFF\xFF\xFF\xFF\x0F"s);
    MsgItems::ApplyAction received;
    ASSERT_TRUE(received.ParseFromString(code));
    // Single fields arrive as present although nobody set them. A repeated field has no default
    // element and stays empty.
    EXPECT_TRUE(received.has_arg3() && received.has_debug_value());
    EXPECT_EQ(received.args_size(), 0);
}

TEST(MessageCoding, NegativeNumbersAreReadInBothLengths) {
    // The first form of -1 holds 32 bits in five bytes, the second is extended to 64 bits and
    // takes ten. Both must give the same int32.
    for (const std::string& code : {"\x08\xFF\xFF\xFF\xFF\x0F"s, "\x08\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x01"s}) {
        MsgItems::Item item;
        ASSERT_TRUE(item.ParseFromString(code));
        EXPECT_EQ(item.id(), -1);
        EXPECT_FALSE(item.has_num3());
    }
}

TEST(MessageCoding, PeopleReadAndWriteJson) {
    MsgClient::LoginReply reply;
    // This is the largest 64-bit number. Such numbers are written as strings, because many JSON
    // readers would round them, but a plain number is accepted too, as "auth" shows.
    readMessage(R"({"id": "18446744073709551615", "auth": 0})", reply);
    EXPECT_EQ(reply.id(), 18446744073709551615ULL);
    EXPECT_EQ(messageToJson(reply), R"({"id":"18446744073709551615","auth":"0"})");
    EXPECT_THROW(readMessage(R"({"nothing": 1})", reply), DataError);
}

} // namespace quintfell
