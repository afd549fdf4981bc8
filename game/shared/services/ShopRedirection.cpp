/*
 * Checks balances and entry fees before the player pays; a false result means the player can't go
 * on yet and has usually been told why.
 */
#include "shared/services/ShopRedirection.h"

#include "records/MultiplayerStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/services/Answers.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

bool requireBalance(ShopRedirection::Currency currency, int64_t price) {
    bool inGems = currency == ShopRedirection::Currency::Gems;
    auto& balances = onlineStats();
    // A negative balance counts as 0, so a price of 500 with a balance of -20 gives 500 missing,
    // not 520.
    int64_t missing = price - std::max(0LL, inGems ? balances.totalGems : balances.totalCoins);
    if (missing <= 0) return true;
    auto* shop = find<ShopRedirection>();
    bool isPackOffered = shop && shop->Show_ShopRedirection(currency, missing);
    if (!isPackOffered)
        showToast(inGems ? "Oops!_You_do_not_have_sufficient_gems_PowerUp_S"
                         : "Not_enough_coins_FirebaseHelper");
    return false;
}

bool requireFee(int64_t coins) {
    if (requireBalance(ShopRedirection::Currency::Coins, coins)) return true;
    showToast("Not_enough_coins_FirebaseHelper");
    return false;
}

bool requireSameFee() {
    auto& match = chosenMatch();
    // A bet id without a known fee falls back to `match.Fee`, so the comparison below passes. A
    // `match.Fee` of 0 also passes, as no fee was seen.
    auto fee = CommonUtill::getCoinFromBetId(match.Selected_BetID).value_or(match.Fee);
    bool hasSeenFee = match.Fee != 0;
    if (!hasSeenFee || fee == match.Fee) return true;
    queueToast("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(fee)}});
    return false;
}
