#pragma once

#include "platform/App.h"
#include "store/sales/Sale.h"

/// The one-time offer: a pack of coins or gems for selected players. It has no end, and stays until the
/// player buys it.
class OneTimeSaleManager : public Sale {
public:
    OneTimeSaleManager();

    /// Requests the offer from the server, unless the player has already received it.
    void getOneTimeSale();
    void getOneTimeSaleDebug(int configId);

private:
    bool isRunning() const override;
};

inline OneTimeSaleManager& oneTimeSale() { return *find<OneTimeSaleManager>(); }
