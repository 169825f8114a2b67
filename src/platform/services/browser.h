#pragma once

#include "core/events/callbacks.h"
#include "platform/services/call_record.h"

#include <string>
#include <string_view>

namespace quintfell {

// Opens web pages, and receives the address with which the program is started or opened again.
class Browser {
public:
    // Opens a page. Refuses any address that isn't http or https, because addresses come from outside. Without a
    // screen, only records the address. On a phone, a later page with the same window name replaces the earlier one. A
    // browser on a desktop decides that itself.
    bool open(const std::string& address, std::string_view window = {});

    // Opens an address from the deployment's own settings. It may also start another program, as "market://" does.
    bool openTrusted(const std::string& address, std::string_view window = {});

    // Call this when the program was started or opened again. The address may be empty.
    void deliverStartAddress(std::string_view address = {}) { m_started.call(address); }

    [[nodiscard]] Subscription onStartAddress(std::function<void(std::string_view)> callback) {
        return m_started.add(std::move(callback));
    }

    CallRecord opened;

private:
    Callbacks<std::string_view> m_started;
};

} // namespace quintfell
