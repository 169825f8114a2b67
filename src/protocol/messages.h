#pragma once

#include <memory>

// The names of all messages that are sent or received, for headers that only mention them. Their fields are in the
// header that protoc makes of each group: "protocol/MsgItems.pb.h" for MsgItems::ItemList.

namespace google::protobuf {
class Message;
}

namespace com::brasswick::core::protocol {

namespace MsgClient {
class LoginByToken;
class Login;
class Register;
class LoginReply;
class PeerPermissions;
class RequestUserInfo;
class UserInfo;
class DeviceInfo;
class PeerInfo;
} // namespace MsgClient

namespace MsgItems {
class ApplyAction;
class Initial;
class ItemList;
class Item;
class ItemInt32;
class ItemInt64;
class ItemBool;
class ItemNotify;
} // namespace MsgItems

namespace MsgItemsDesc {
class ClientItemDescriptorList;
class ClientItemDescriptor;
class ClientItemDescriptorChooserField;
class ClientItemDescriptorCustomField;
class ChooserInt;
class ChooserBool;
class ChooserString;
class ChooserResource;
class ChooserIntEntry;
class ChooserBoolEntry;
class ChooserStringEntry;
class ChooserResourceEntry;
class ChooserOp;
} // namespace MsgItemsDesc

namespace MsgNetwork {
class TransportHeader;
class TransportPacket;
class SessionHandshakeInPayload;
class SessionMagic;
class SessionHandshakeOut;
class PeerPing;
class PeerPong;
class SessionMagicPayload;
} // namespace MsgNetwork

namespace MsgShared {
class Variant;
} // namespace MsgShared

} // namespace com::brasswick::core::protocol

namespace com::brasswick::quintfell::protocol {

namespace MsgCheats {
class Cheat;
class Spawn;
class ChangeGameTimeFactor;
} // namespace MsgCheats

namespace MsgConfig {
class SharedConfig;
class ProtoItemUnit;
class ProtoToolFactoryRecipe;
class ProtoStyleMapEntry;
class ProtoCatGrade;
class ProtoCatSpecies;
class ProtoCollectionRecipe;
class ProtoTypeUpgrades;
class ProtoUpgrade;
class ProtoUpgradeBoostPriceZone;
class ProtoUpsellBonus;
class ProtoUpsellBonusItem;
} // namespace MsgConfig

namespace MsgFriendsShared {
class ProtoFriendList;
} // namespace MsgFriendsShared

namespace MsgMatchingShared {
class MatchingRequest;
class MatchingResult;
class MatchingError;
} // namespace MsgMatchingShared

namespace MsgRaidShared {
class RaidCloseRequest;
class NotificationRaidOpened;
class NotificationRaidClosed;
class ProtoRaidResult;
class ProtoCatResult;
} // namespace MsgRaidShared

namespace MsgTournamentShared {
class BatchReply;
class NeighborsReply;
class NeighborsUpdate;
class TournamentPlayerProto;
class RewardGradeProto;
class RewardItemProto;
} // namespace MsgTournamentShared

} // namespace com::brasswick::quintfell::protocol

namespace quintfell {

namespace MsgClient = com::brasswick::core::protocol::MsgClient;
namespace MsgItems = com::brasswick::core::protocol::MsgItems;
namespace MsgItemsDesc = com::brasswick::core::protocol::MsgItemsDesc;
namespace MsgNetwork = com::brasswick::core::protocol::MsgNetwork;
namespace MsgShared = com::brasswick::core::protocol::MsgShared;
namespace MsgCheats = com::brasswick::quintfell::protocol::MsgCheats;
namespace MsgConfig = com::brasswick::quintfell::protocol::MsgConfig;
namespace MsgFriendsShared = com::brasswick::quintfell::protocol::MsgFriendsShared;
namespace MsgMatchingShared = com::brasswick::quintfell::protocol::MsgMatchingShared;
namespace MsgRaidShared = com::brasswick::quintfell::protocol::MsgRaidShared;
namespace MsgTournamentShared = com::brasswick::quintfell::protocol::MsgTournamentShared;

// A message that was sent or received. It never changes, so it can be shared and kept. To keep one part of it, make a
// pointer that shares the message: std::shared_ptr<const MsgItems::Item>(message, &message->changed(i)).
using MessagePtr = std::shared_ptr<const google::protobuf::Message>;

} // namespace quintfell
