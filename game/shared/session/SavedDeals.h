#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

#include <optional>

/// Stores the "locked deals" that the server sent last: offers that the player unlocks one after the other.
/// Their icon and the icon of the one-time sale take turns at the same position on the home screen.
class SavedDeals {
public:
    /// Returns the stored locked deals, or null if there are none or they can't be read.
    LockedDealsData* SavedLockedDealsData();
    void SetSavedLockedDealsData(std::optional<LockedDealsData> deals);
    void ResetLockedDealData();
    bool IsAllDealsClaimed();

    /// The icon that is visible at the shared position: 0 for the one-time sale, 1 for the locked deals. -1
    /// if at most one of the two is available, so that they needn't take turns.
    int LastShownSaleOrLockedDeal = -1;
    Event<> onTurn;

private:
    std::optional<LockedDealsData> savedlockedDealsData;
};

/// Returns the app's `SavedDeals`.
inline SavedDeals& savedDeals() { return app().the<SavedDeals>(); }
