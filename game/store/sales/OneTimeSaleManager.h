#pragma once

#include "platform/App.h"
#include "store/sales/Sale.h"

/// The one-time offer: a pack for players whom the makers have chosen. It waits until it is bought.
class OneTimeSaleManager : public Sale {
public:
    OneTimeSaleManager();

    /// Fetches the offer that the player hasn't had yet, if there is one.
    void getOneTimeSale();
    void getOneTimeSaleDebug(int configId);

private:
    bool isRunning() const override;
};

inline OneTimeSaleManager& oneTimeSale() { return *find<OneTimeSaleManager>(); }
