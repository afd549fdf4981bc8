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
void setStock(int stock) {
    auto stats = PlayerStats();
    stats.soloStats.total_PowerAim = stock;
    SetPlayerStats(std::move(stats));
}
} // namespace

void spendPowerAim() {
    setStock(MyTotal_PowerUp() - 1);
    bool isLevel = chosenMatch().GameType == GameTypeEnum::CHALLENGE;
    if (auto* analytics = find<Analytics>())
        analytics->logSpendVirtualCurrencyEvent(Constants::CURRENCY_NAME::POWERAIM, 1,
                                                isLevel ? Constants::SPEND_ON_ITEM::PowerAim
                                                        : Constants::SPEND_ON_ITEM::PowerAimO);
}

void playForPowerAim(const PowerAimPlacement& placement, std::function<void(bool isEarned)> onEnd) {
    auto onEarned = [] {
        setStock(MyTotal_PowerUp() + 1);
        wonPowerAims().Total_PowerAim = 1; // the match then celebrates it with an animation
    };
    playForReward(placement.video, onEarned, [placement, onEnd](bool isEarned) {
        if (isEarned) logEvent("WATCH_VIDEO_PA", {{"place", "game"}});
        placement.video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
        if (auto* analytics = find<Analytics>(); analytics && isEarned)
            analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::POWERAIM, 1,
                                                     placement.analyticsName,
                                                     Constants::SOURCE_CURRENCY::ADS);
        if (onEnd) onEnd(isEarned);
    });
}
