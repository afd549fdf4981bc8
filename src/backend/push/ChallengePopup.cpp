/*
 * Lets a challenge be accepted only if the known coins cover its entry fee.
 */
#include "backend/push/ChallengePopup.h"

#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"

ChallengePopup::ChallengePopup(const std::string& challenger, int64_t entryFee) : entryFee(entryFee) {
    setText(challenger, entryFee);
}

void ChallengePopup::answer(int what) {
    auto& stats = userPrefs().nodeY;
    // With a fee of 500 and 300 coins, 200 are missing and the shop is offered. Without loaded
    // stats nothing counts as missing, and the answer goes through.
    int64_t missing = stats ? entryFee - stats->multiplayerStats.totalCoins : 0;
    if (what == 0 || missing <= 0) return CommonPopup::answer(what);
    showToast("Not_enough_coins_FirebaseHelper");
    if (auto* shop = find<ShopRedirection>())
        shop->Show_ShopRedirection(ShopRedirection::Currency::Coins, missing);
}
