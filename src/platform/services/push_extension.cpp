#include "platform/services/push_extension.h"

#include "platform/loop/device_loop.h"
#include "platform/services/random_token.h"

namespace quintfell {

void PushExtension::registerDevice() {
    ++m_registrations;
    m_answers.next() = DeviceLoop::instance().callAfter({}, [this] { answer(); });
}

void PushExtension::answer() {
    if (trouble.refuses)
        m_refused.dispatch();
    else
        m_granted.call(randomToken());
}

} // namespace quintfell
