/*
 * Builds the device description at the first call and returns the same object afterwards, so the
 * manufacturer is read from the platform once, while the other fields are constants.
 */
#include "environment/tracking/device.h"

#include "platform/services/device_system.h"
#include "protocol/MsgClient.pb.h"

namespace quintfell {

const com::brasswick::core::protocol::MsgClient::DeviceInfo& Device::asMessage() {
    static const auto message = [] {
        com::brasswick::core::protocol::MsgClient::DeviceInfo info;
        info.set_platform("Android");
        info.set_version("5");
        info.set_manufacturer(DeviceSystem::manufacturer());
        info.set_device("unknown");
        return info;
    }();
    return message;
}

} // namespace quintfell
