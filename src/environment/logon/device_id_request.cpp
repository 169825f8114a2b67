/*
 * Gathers the callers in one list and answers them together once local data holds an identifier.
 */
#include "environment/logon/device_id_request.h"

#include "environment/settings/local_data.h"
#include "platform/loop/device_loop.h"
#include "platform/services/device_id.h"

namespace quintfell {

void DeviceIdRequest::request(Subscription& held, Callback callback) {
    if (!m_waiting)
        m_waiting = std::make_unique<Callbacks<const std::string&>>();
    // Must come before attempt(): the callback may put its next step into the same `held`, and a
    // later assignment would overwrite that.
    held = m_waiting->add(std::move(callback));
    attempt();
}

void DeviceIdRequest::attempt() {
    if (!m_localData.getDeviceIdentifierOrNull())
        if (const std::string fresh = m_extension.getDeviceID(); !fresh.empty())
            m_localData.setDeviceIdentifier(fresh);
    const LocalData::Text id = m_localData.getDeviceIdentifierOrNull();
    if (!id) {
        m_retry = DeviceLoop::instance().callAfter(std::chrono::seconds(1), [this] { attempt(); });
        return;
    }
    m_retry.end();
    // The list is detached first, so a callback that calls request() again starts a new one.
    std::exchange(m_waiting, nullptr)->call(*id);
}

} // namespace quintfell
