#pragma once

#include "core/events/callbacks.h"

#include <memory>
#include <string>

namespace quintfell {

class DeviceId;
class LocalData;

// Gets the device's identifier: the one that was kept, or else a new one, for which it asks every second.
class DeviceIdRequest {
public:
    using Callback = std::function<void(const std::string& id)>;

    DeviceIdRequest(const DeviceId& extension, LocalData& localData) : m_extension(extension), m_localData(localData) {}

    // Calls back once: as the last thing in this call when the identifier can be had now.
    void request(Subscription& held, Callback callback);

private:
    void attempt();

    const DeviceId& m_extension;
    LocalData& m_localData;
    std::unique_ptr<Callbacks<const std::string&>> m_waiting;
    Subscription m_retry;
};

} // namespace quintfell
