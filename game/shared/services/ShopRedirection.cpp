#include "shared/services/ShopRedirection.h"

#include "records/MultiplayerStats_Node.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

bool canPay(ShopRedirection::Currency currency, int64_t price) {
    bool inGems = currency == ShopRedirection::Currency::Gems;
    auto& balances = onlineStats();
    int64_t missing = price - std::max(0LL, inGems ? balances.totalGems : balances.totalCoins);
    if (missing <= 0) return true;
    if (auto* shop = find<ShopRedirection>(); !shop || !shop->Show_ShopRedirection(currency, missing))
        showToast(inGems ? "Oops!_You_do_not_have_sufficient_gems_PowerUp_S"
                         : "Not_enough_coins_FirebaseHelper");
    return false;
}

bool canPayFee(int64_t coins) {
    if (canPay(ShopRedirection::Currency::Coins, coins)) return true;
    showToast("Not_enough_coins_FirebaseHelper");
    return false;
}
