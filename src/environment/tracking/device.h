#pragma once

namespace com::brasswick::core::protocol::MsgClient {
class DeviceInfo;
}

namespace quintfell {

namespace Device {

// How the device describes itself with every log-in at the game server.
const com::brasswick::core::protocol::MsgClient::DeviceInfo& asMessage();

} // namespace Device

} // namespace quintfell
