#pragma once

#include "platform/App.h"
#include "platform/JsonName.h"
#include "platform/Reply.h"
#include "platform/Signal.h"

#include <string>

/// Asks the server to credit purchases that were paid for with real money. `StatsSync::set_Coin_Event` is
/// raised when the new balances arrive.
class PurchaseCredits : public Object {
public:
    PurchaseCredits() { provide<PurchaseCredits>(*this); }

    /// `done` gets a message and a code: 200 for a new credit, 201 if the purchase was credited before, 406
    /// if it failed.
    void PurchasedCoins(const Json& request, Reply<std::string, int> done);
    /// Raised with the product's id when the purchase has been credited.
    Event<const std::string&> onPurchaseCredited;
};

inline PurchaseCredits& purchaseCredits() { return *find<PurchaseCredits>(); }
