#pragma once

#include "platform/App.h"
#include "platform/JsonName.h"
#include "platform/Reply.h"
#include "platform/Signal.h"

#include <string>

/// Has the server credit what was paid for with money. The balances follow by `StatsSync::set_Coin_Event`.
class PurchaseCredits : public Object {
public:
    PurchaseCredits() { provide<PurchaseCredits>(*this); }

    /// Answers a message and 200, 201 for one that was credited before, or 406.
    void PurchasedCoins(const Json& request, Reply<std::string, int> done);
    /// With the product's id: the store may be told that it is used up.
    Event<const std::string&> onPurchaseCredited;
};

/// Those of the running game.
inline PurchaseCredits& purchaseCredits() { return *find<PurchaseCredits>(); }
