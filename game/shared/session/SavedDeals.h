#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

#include <optional>

/// The locked deals as the server has last told them, and the place at home that they share with a sale.
class SavedDeals {
public:
    /// Null where none is stored, or an unreadable one.
    LockedDealsData* SavedLockedDealsData();
    void SetSavedLockedDealsData(std::optional<LockedDealsData> deals);
    void ResetLockedDealData();
    bool IsAllDealsClaimed();

    /// Whose turn it is on this visit to stand in the place they share at home: 0 the one-time offer's, 1 the
    /// locked deals', -1 nobody's, since there aren't both.
    int LastShownSaleOrLockedDeal = -1;
    Event<> onTurn;

private:
    std::optional<LockedDealsData> savedlockedDealsData;
};

/// Those of the running game.
inline SavedDeals& savedDeals() { return app().the<SavedDeals>(); }
