#include "rewards/offers/AddPopUpHandler.h"

#include "backend/claims/RewardClaims.h"
#include "backend/hub/CloudFunctions.h"
#include "platform/Json.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/RewardedVideo.h"
#include "time/TimeZones.h"

namespace {

constexpr RewardedVideo Video{RewardedAd::GameLaunch, Constants::PLACEMENT::GAMELUNCH, 0.05};
constexpr const char* GameLaunchReward = "RewardDailyBonusFunctions-onRewardGameLaunch";

} // namespace

bool AddPopUpHandler::isOnOffer() {
    auto& status = dailySpins().dailyBonusStatus;
    return hasRewardedVideos() && status && status->isGameLaunchRewardActive == 1 &&
           !status->isGameLaunchRewardClaimed && status->gameLaunchRewardAmount > 0;
}

AddPopUpHandler::AddPopUpHandler() : PopupAnimation("AddPopUpHandler") {
    Prefs::GameLaunchRewardClaimDate = serverDay();
    coins = Formatter::AbbreviateNumberInit(dailySpins().dailyBonusStatus->gameLaunchRewardAmount);
    Video.log(Constants::REWARDED_AVAILABLE);
    Video.preload(this);
    watchBtn.onClick = [this] { OnClick(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void AddPopUpHandler::OnClick() {
    watchForReward(Video, adLoading, GameLaunchReward, [popup = Ref(this)] { ClaimReward(popup); });
}

/// Claims the coins for the popup's video. The popup may already be closed.
void AddPopUpHandler::ClaimReward(Ref<AddPopUpHandler> popup) {
    auto onReply = [popup](const Snapshot& reply) {
        constexpr double CoinAnimationTime = 1.45, CloseDelay = 1;
        auto outcome = outcomeOf(reply);
        bool isPaid = outcome.is(FunctionReply::Done);
        bool isClaimed = isPaid || outcome.is(FunctionReply::AlreadyDone); // now, or earlier today
        if (auto& status = dailySpins().dailyBonusStatus; status && isClaimed) {
            status->isGameLaunchRewardClaimed = true;
            dailySpins().onChanged();
            if (auto* analytics = find<Analytics>(); analytics && isPaid)
                analytics->logEarnedVirtualCurrencyEvent(
                    Constants::CURRENCY_NAME::COINS, status->gameLaunchRewardAmount,
                    Constants::PLACEMENT_CURRENCY::GAMELUNCH, Constants::SOURCE_CURRENCY::ADS);
        }
        if (!isPaid) showToast(isClaimed ? "Already_claimed_Come_tomorrow_MainMenu" : "Try_After_sometime");
        if (!popup || !isClaimed) return;
        popup->watchBtn.interactable = false;
        popup->paid = isPaid;
        if (isPaid) playClip(Clip::CoinCollect);
        popup->later("Hide", isPaid ? CoinAnimationTime : CloseDelay, [popup] { popup->HideAnim(); });
    };
    claimReward(GameLaunchReward, {{"z", TimeZones::getTimeZone()}, {"v", CommonUtill::GetVersionCode()}},
                onReply);
}
