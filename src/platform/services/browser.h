#pragma once

#include "core/events/callbacks.h"
#include "platform/services/call_record.h"

#include <string>
#include <string_view>

namespace quintfell {

// The way out of the game to a web page, and the way back in by an address.
class Browser {
public:
    // Addresses come from outside, so any that is not http or https is refused. Without a screen it is only recorded.
    // A phone shows a later page of the same window in place of the former; a desktop's browser chooses for itself.
    bool open(const std::string& address, std::string_view window = {});

    // For an address of the deployment's own settings: it may belong to another program, as "market://" does.
    bool openTrusted(const std::string& address, std::string_view window = {});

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
