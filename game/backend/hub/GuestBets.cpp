#include "backend/hub/GuestBets.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/Formatter.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

/// Before the account's own numbers have reached this device, the server alone can tell.
bool isBeyondGuest(int64_t fee) {
    return Prefs::GuestBet > 0 && hub().isUserGuestLoggedIn() && statsSync().areStatsLoaded() &&
           fee > std::max<int64_t>(Prefs::GuestBet, onlineStats().totalWinAmount);
}

bool refusesGuest(int64_t fee) {
    if (!isBeyondGuest(fee)) return false;
    showToast("guest_bet_refused", {{"X", Formatter::AbbreviateNumberInit(fee)}});
    return true;
}
