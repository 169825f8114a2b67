#pragma once

#include "environment/environment_events.h"
#include "environment/shop/payment_product.h"

namespace quintfell {

struct EvPaymentInitiated final : EnvironmentEvent<EvPaymentInitiated> {
    explicit EvPaymentInitiated(PaymentProductPtr product) : product(std::move(product)) {}

    PaymentProductPtr product;
};

// A purchase has ended, perhaps one from an earlier run of the program. If several end together, only one is posted.
// Not posted if the player has cancelled it.
struct EvPaymentFinished final : EnvironmentEvent<EvPaymentFinished> {
    EvPaymentFinished(bool success, PaymentProductPtr product) : success(success), product(std::move(product)) {}

    bool success;
    PaymentProductPtr product;
};

} // namespace quintfell
