#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

#include <optional>

/// Stores the "locked deals" that the server sent last: offers that the player unlocks one after the other.
class SavedDeals {
public:
    /// Returns the stored locked deals, or null if there are none or they can't be read.
    LockedDealsData* SavedLockedDealsData();
    void SetSavedLockedDealsData(std::optional<LockedDealsData> deals);
    void ResetLockedDealData();
    bool IsAllDealsClaimed();

    /// The icon that the home screen shows while two offers take turns: 0 for the one-time sale, 1 for the
    /// locked deals. -1 if they don't take turns.
    int LastShownSaleOrLockedDeal = -1;
    Event<> onIconChange;

private:
    std::optional<LockedDealsData> savedlockedDealsData;
};

inline SavedDeals& savedDeals() { return app().singleton<SavedDeals>(); }
