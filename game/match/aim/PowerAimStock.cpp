#include "match/aim/PowerAimStock.h"

#include "shared/Constants.h"
#include "shared/services/Analytics.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"

#include <algorithm>

int MyTotal_PowerUp() { return std::max(0, userPrefs().PlayerStats().soloStats.total_PowerAim); }

namespace {
void store(int stock) {
    auto stats = userPrefs().PlayerStats();
    stats.soloStats.total_PowerAim = stock;
    userPrefs().SetPlayerStats(std::move(stats));
}
} // namespace

void spendPowerAim() {
    store(MyTotal_PowerUp() - 1);
    bool level = chosenMatch().GameType == GameTypeEnum::CHALLENGE;
    if (auto* analytics = find<Analytics>())
        analytics->logSpendVirtualCurrencyEvent(Constants::CURRENCY_NAME::POWERAIM, 1,
                                                level ? Constants::SPEND_ON_ITEM::PowerAim
                                                      : Constants::SPEND_ON_ITEM::PowerAimO);
}

void earnPowerAim(const char* placement, const char* game) {
    store(MyTotal_PowerUp() + 1);
    userPrefs().Total_PowerAim = 1;
    auto* analytics = find<Analytics>();
    if (!analytics) return;
    analytics->logEvent("WATCH_VIDEO_PA", {{"place", "game"}});
    analytics->logRewardedEvent(Constants::REWARDED_COMPLETED, placement);
    analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::POWERAIM, 1, game,
                                             Constants::SOURCE_CURRENCY::ADS);
}
