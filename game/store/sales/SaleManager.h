#pragma once

#include "platform/App.h"
#include "shared/time/Countdown.h"
#include "store/sales/Sale.h"

/// The limited sale: a few packs at a better price, for some hours, when the player has reached a level.
class SaleManager : public Sale {
public:
    SaleManager();

    int64_t end() const override;

    /// The catalogue of a level's sale; -1 where it has none.
    static int getSaleConfigIdForLevel(int level);
    /// Begins the sale of the player's level, unless one runs. Who has bought of that waits for its end, or
    /// for his next level.
    void getSaleData();
    void getSaleDataDebug(int configId);

private:
    void frame() override;
    bool isRunning() const override;
    bool isDue(int level) const override;
    bool begins(const ResponseOb::ExtraParams& catalogue) override;

    void ShowSaleStartPopup();

    SecondHand secondHand;
    bool wasActive = false, canShowSalePopup = false; ///< it has begun at home
};

inline SaleManager& limitedSale() { return *find<SaleManager>(); }
