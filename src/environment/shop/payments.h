#pragma once

#include "core/events/signal.h"
#include "core/observable/int_lock.h"
#include "environment/shop/payment_events.h"

#include <map>
#include <memory>
#include <span>

namespace quintfell {

class MobileEnvironmentMethods;
class MobilePaymentsProvider;
class Store;

// The shop for real money. Its catalogue is empty at first, and each successful update replaces the whole catalogue.
// Only one request runs at a time. During another request a purchase is refused, and an update waits.
class Payments {
public:
    Payments(Store& store, const MobileEnvironmentMethods& methods);
    ~Payments();

    PaymentProductPtr findProductById(std::string_view id) const;

    // Returns the products of a group, the cheapest first. The list is valid until the next update.
    std::span<const PaymentProductPtr> productsOf(std::string_view group) const;
    PaymentProductPtr findFirstProductInGroup(std::string_view group) const;
    IObservable& productsChanged() { return m_productsChanged; }

    void updateInfo();
    void buy(const PaymentProductPtr& product);

    // Drops the running update if the web service hasn't replied to it yet.
    void cancelInfoUpdate() { ++m_updateCounter; }

    bool isInProgress() const { return m_request.isLocked(); }
    IObservable& progressStatusChanged() { return m_request.changed(); }

private:
    void startInfoUpdate();
    void onDescription(int update, const Value& response, std::string_view result);
    void applyProducts(const std::vector<PaymentProduct>& products);
    void announce(const std::vector<std::string>& succeeded, const std::vector<std::string>& failed);
    bool announceFirstKnown(const std::vector<std::string>& productIds, bool success);
    void release();

    const MobileEnvironmentMethods& m_methods;
    std::map<std::string, std::vector<PaymentProductPtr>, std::less<>> m_byGroup;
    std::map<std::string, PaymentProductPtr, std::less<>> m_byId;
    SignalAsync m_productsChanged;
    IntLock m_request{"Payments.request", std::make_unique<SignalAsync>()};
    int m_updateCounter = 0;
    bool m_updateScheduled = false;
    std::unique_ptr<MobilePaymentsProvider> m_provider;
    Subscription m_description;
    Subscription m_retry;
};

} // namespace quintfell
