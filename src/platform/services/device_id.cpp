#include "platform/services/device_id.h"

#include "core/serialization/json.h"
#include "platform/loop/device_loop.h"

namespace quintfell {

void DeviceId::requestAdvertisingId() {
    m_answer = DeviceLoop::instance().callAfter({}, [this] {
        takeAdvertisingAnswer(trouble.advertisingAnswer.value_or(
            writeJson(ValueMap{{"sucess", true}, {"gaid", randomToken()}, {"isLAT", false}})));
    });
}

void DeviceId::takeAdvertisingAnswer(std::string_view json) {
    const Value answer = tryParseJSON(json);
    m_isSuccess = answer["sucess"].boolean(); // this is the extension's own spelling
    if (!m_isSuccess)
        return;
    m_advertisingId = answer["gaid"].text();
    m_isAdTrackingLimited = answer["isLAT"].boolean();
}

} // namespace quintfell
