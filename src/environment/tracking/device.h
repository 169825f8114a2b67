#pragma once

namespace com::brasswick::core::protocol::MsgClient {
class DeviceInfo;
}

namespace quintfell {

namespace Device {

// Returns the description of the device, which is sent with each log-in at the game server.
const com::brasswick::core::protocol::MsgClient::DeviceInfo& asMessage();

} // namespace Device

} // namespace quintfell
