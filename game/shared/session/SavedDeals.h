#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

#include <optional>

/// Holds the locked deals that the server sent last. Also decides whether their icon or the icon of the
/// one-time sale is visible, because both use the same position on the home screen.
class SavedDeals {
public:
    /// Returns the stored locked deals, or null if there are none or they can't be read.
    LockedDealsData* SavedLockedDealsData();
    void SetSavedLockedDealsData(std::optional<LockedDealsData> deals);
    void ResetLockedDealData();
    bool IsAllDealsClaimed();

    /// Which icon is visible during this visit to the home screen: 0 for the one-time sale, 1 for the locked
    /// deals. -1 if only one of them is available, so that they needn't take turns.
    int LastShownSaleOrLockedDeal = -1;
    Event<> onTurn;

private:
    std::optional<LockedDealsData> savedlockedDealsData;
};

/// Returns the `SavedDeals` of the running game.
inline SavedDeals& savedDeals() { return app().the<SavedDeals>(); }
