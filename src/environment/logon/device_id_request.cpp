#include "environment/logon/device_id_request.h"

#include "environment/settings/local_data.h"
#include "platform/loop/device_loop.h"
#include "platform/services/device_id.h"

namespace quintfell {

void DeviceIdRequest::request(Subscription& held, Callback callback) {
    if (!m_waiting)
        m_waiting = std::make_unique<Callbacks<const std::string&>>();
    held = m_waiting->add(std::move(callback));
    attempt();
}

void DeviceIdRequest::attempt() {
    const LocalData::Text kept = m_localData.getDeviceIdentifierOrNull();
    const std::string id = kept ? *kept : m_extension.getDeviceID();
    if (id.empty()) {
        m_retry = DeviceLoop::instance().callAfter(std::chrono::seconds(1), [this] { attempt(); });
        return;
    }
    m_retry.end();
    m_localData.setDeviceIdentifier(id);
    std::exchange(m_waiting, nullptr)->call(id);
}

} // namespace quintfell
