#pragma once

#include "core/events/signal.h"
#include "environment/web/environment_action.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// The methods of the web service, as listed at the last log-on. A feature looks up its method at each use, and isn't
// available without it.
class MobileEnvironmentMethods {
public:
    using Table = std::map<std::string, std::unique_ptr<IEnvironmentAction>, std::less<>>;

    static constexpr std::string_view NotificationRegisterDevice = "notificationRegisterDevice";
    static constexpr std::string_view PaymentGetDescription = "paymentGetDescription";
    static constexpr std::string_view PaymentHandleReceipt = "paymentHandleReceipt";
    static constexpr std::string_view UtilSendWebReport = "utilSendWebReport";
    static constexpr std::string_view UtilSendBackendUserReport = "utilSendBackendUserReport";
    static constexpr std::string_view UtilRestartClient = "utilRestartClient";
    static constexpr std::string_view UtilRegisterEvent = "utilRegisterEvent";
    static constexpr std::string_view RemapCompleteTransaction = "remapCompleteTransaction";
    static constexpr std::string_view RemapCreateTransaction = "remapCreateTransaction";
    static constexpr std::string_view InvitationGetRequestRecipients = "invitationGetRequestRecipients";
    static constexpr std::string_view InvitationCompleteRequest = "invitationCompleteRequest";
    static constexpr std::string_view SharingGetDescription = "sharingGetDescription";

    bool isReady() const { return m_table.has_value(); }
    IObservable& changed() { return m_changed; }

    void update(Table table);
    void clear();

    const IEnvironmentAction* find(std::string_view name) const;
    bool canCall(std::string_view name) const { return find(name) != nullptr; }

    // Returns the method for receipts, or null. It must be a web request, because receipts are posted.
    const EnvironmentActionRequest* findReceiptAction() const;

    // Calls the method if it exists, and ignores the result.
    void send(std::string_view name, const Value& parameters) const;

private:
    std::optional<Table> m_table;
    SignalAsync m_changed;
};

} // namespace quintfell
