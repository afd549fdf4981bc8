#pragma once

#include "platform/App.h"
#include "shared/time/Countdown.h"
#include "store/sales/Sale.h"

/// The limited sale: a few packs at a lower price, for some hours after the player has reached a level.
class SaleManager : public Sale {
public:
    SaleManager();

    int64_t end() const override;

    /// Returns the id of the catalogue for a level's sale, or -1 if the level has no sale.
    static int getSaleConfigIdForLevel(int level);
    /// Requests a sale for the player's level, unless a sale is running. After buying a pack, the player can
    /// get a new sale as soon as they reach another level.
    void getSaleData();
    void getSaleDataDebug(int configId);

private:
    void frame() override;
    bool isRunning() const override;
    bool isDue(int level) const override;
    bool start(const ResponseOb::ExtraParams& catalogue) override;

    void ShowSaleStartPopup();

    SecondHand secondHand;
    bool wasActive = false, canShowSalePopup = false; ///< the sale has started while the home screen was open
};

inline SaleManager& limitedSale() { return *find<SaleManager>(); }
