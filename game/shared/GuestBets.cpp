/*
 * Checks a fee against a limit that applies only to guest accounts, and shows a toast when it
 * refuses.
 */
#include "shared/GuestBets.h"

#include "records/MultiplayerStats_Node.h"
#include "shared/Formatter.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

bool isBeyondGuest(int64_t fee) {
    auto me = PlayerIdentity::UserData();
    // With `GuestBet` 500 and winnings of 2,000, a fee of 2,000 passes and 2,001 doesn't.
    return Prefs::GuestBet > 0 && me && me->provider == AuthUser::Guest &&
           fee > std::max<int64_t>(Prefs::GuestBet, onlineStats().totalWinAmount);
}

bool refusesGuest(int64_t fee) {
    if (!isBeyondGuest(fee)) return false;
    showToast("guest_bet_refused", {{"X", Formatter::AbbreviateNumberInit(fee)}});
    return true;
}
