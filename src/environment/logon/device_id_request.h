#pragma once

#include "core/events/callbacks.h"

#include <memory>
#include <string>

namespace quintfell {

class DeviceId;
class LocalData;

// Gets the identifier of the device: the stored one, or else a new one. If the device can't give a new one yet, asks
// again every second.
class DeviceIdRequest {
public:
    using Callback = std::function<void(const std::string& id)>;

    DeviceIdRequest(const DeviceId& extension, LocalData& localData) : m_extension(extension), m_localData(localData) {}

    // Calls back once. If the identifier is available now, that is the last step of this function.
    void request(Subscription& held, Callback callback);

private:
    void attempt();

    const DeviceId& m_extension;
    LocalData& m_localData;
    std::unique_ptr<Callbacks<const std::string&>> m_waiting;
    Subscription m_retry;
};

} // namespace quintfell
