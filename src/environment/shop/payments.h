#pragma once

#include "core/observable/int_lock.h"
#include "environment/shop/payment_events.h"
#include "environment/shop/payments_base.h"

#include <memory>

namespace quintfell {

class MobileEnvironmentMethods;
class MobilePaymentsProvider;
class Store;

// The shop for real money. One request runs at a time: a purchase is refused during another request, and an update of
// the catalogue waits for its end.
class Payments final : public PaymentsBase {
public:
    Payments(Store& store, const MobileEnvironmentMethods& methods);
    ~Payments();

    void updateInfo();
    void buy(const PaymentProductPtr& product);

    bool isInProgress() const { return m_request.isLocked(); }
    IObservable& progressStatusChanged() { return m_request.changed(); }

private:
    void startInfoUpdate();
    void onDescription(const Value& response, std::string_view result);
    void announce(const std::vector<std::string>& succeeded, const std::vector<std::string>& failed);
    bool announceFirstKnown(const std::vector<std::string>& productIds, bool success);
    void release();

    const MobileEnvironmentMethods& m_methods;
    IntLock m_request{"Payments.request", std::make_unique<SignalAsync>()};
    bool m_updateScheduled = false;
    std::unique_ptr<MobilePaymentsProvider> m_provider;
    Subscription m_description;
};

} // namespace quintfell
