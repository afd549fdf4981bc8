#include "match/aim/PowerAimStock.h"

#include "records/SoloStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/Constants.h"
#include "shared/services/Analytics.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

int MyTotal_PowerUp() { return std::max(0, soloStats().total_PowerAim); }

namespace {
void store(int stock) {
    auto stats = PlayerStats();
    stats.soloStats.total_PowerAim = stock;
    SetPlayerStats(std::move(stats));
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

void playForPowerAim(const PowerAimPlace& place, std::function<void(bool isEarned)> ended) {
    auto earn = [] {
        store(MyTotal_PowerUp() + 1);
        wonPowerAims().Total_PowerAim = 1;
    };
    playForReward(place.video, earn, [place, ended](bool isEarned) {
        if (isEarned) logEvent("WATCH_VIDEO_PA", {{"place", "game"}});
        place.video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
        if (auto* analytics = find<Analytics>(); analytics && isEarned)
            analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::POWERAIM, 1, place.game,
                                                     Constants::SOURCE_CURRENCY::ADS);
        if (ended) ended(isEarned);
    });
}
