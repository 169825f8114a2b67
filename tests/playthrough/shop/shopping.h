#pragma once

#include "app/application.h"
#include "environment/shop/payments.h"
#include "platform/services/phone_services.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

// Stories in which the player buys something in the make-believe store.
class Shopping : public Playthrough {
protected:
    static constexpr const char* RECEIPT = "paymentHandleReceipt";

    Store& store() { return application().phone().store; }
    int coins() { return player().held("coins"); }

    // Waits until the store isn't busy. Until then its buttons are grey.
    void waitForStore() {
        const Payments& payments = application().environment().payments();
        waitUntil("the store", [&] { return payments.findProductById("coins_small") && !payments.isInProgress(); });
        frames(2);
    }

    // Taps the button with the price, and then a button of the store's question.
    void pay(const Target& price, const char* answer = "Buy") {
        waitForStore();
        tap(price);
        tap(answer);
    }

    void closeThanks() {
        tap(Target("OK").in("window_payments_success"));
        seeNo(window("window_payments_success"));
    }

    // Pays, and ends the game after the service has credited the purchase but before the game gets the answer. Then
    // starts the game again.
    void payAndRestartUnanswered(const Target& price) {
        const std::size_t before = player().receipts.size();
        sandbox().web.mishaps[RECEIPT] = {.staysSilent = true, .afterWork = true, .times = 1};
        pay(price);
        waitUntil("the receipt", [&] { return player().receipts.size() > before; });
        quit();
        pass(1min);
        start();
        closeThanks();
    }
};

} // namespace quintfell
