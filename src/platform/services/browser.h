#pragma once

#include "core/events/callbacks.h"
#include "platform/services/call_record.h"

#include <string>

namespace quintfell {

// The way out of the game to a web page, and the way back in by an address.
class Browser {
public:
    // Addresses come from outside, so any that is not http or https is refused. Without a screen it is only recorded.
    bool open(const std::string& address);

    // The program was started or opened again, by this address or by none.
    void deliverStartAddress(std::string_view address = {}) { m_started.call(address); }

    [[nodiscard]] Subscription onStartAddress(std::function<void(std::string_view)> callback) {
        return m_started.add(std::move(callback));
    }

    CallRecord opened;

private:
    Callbacks<std::string_view> m_started;
};

} // namespace quintfell
