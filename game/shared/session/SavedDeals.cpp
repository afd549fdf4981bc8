/*
 * Keeps the locked deals both decoded in memory and as text in a preference, and decodes the text
 * when the deals are requested.
 */
#include "shared/session/SavedDeals.h"

#include "shared/prefs/DecodedPref.h"
#include "shared/prefs/RewardPrefs.h"

LockedDealsData* SavedDeals::SavedLockedDealsData() {
    return decodeOnce(savedlockedDealsData, Prefs::SavedLockedDealsData);
}

// An empty argument clears only the memory and leaves the stored text; ResetLockedDealData clears
// both.
void SavedDeals::SetSavedLockedDealsData(std::optional<LockedDealsData> deals) {
    if (deals) Prefs::SavedLockedDealsData = recordText(*deals);
    savedlockedDealsData = std::move(deals);
}

void SavedDeals::ResetLockedDealData() {
    Prefs::SavedLockedDealsData = "";
    savedlockedDealsData.reset();
}

bool SavedDeals::IsAllDealsClaimed() {
    auto* deals = SavedLockedDealsData();
    return deals && deals->allClaimed();
}
