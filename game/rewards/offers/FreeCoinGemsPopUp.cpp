#include "rewards/offers/FreeCoinGemsPopUp.h"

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

#include <numeric>

namespace {

constexpr const char* Placement = Constants::PLACEMENT::REWARDTIMELINE_POPUP;
/// Two rewarded videos, so that one can be loaded while the other is playing.
constexpr RewardedVideo Videos[] = {{RewardedAd::TimelinePopup, Placement, 0.05},
                                    {RewardedAd::TimelinePopup2, Placement, 0.05}};
constexpr const char* PopupVideo = "RewardDailyBonusFunctions-onRewardTimeLinePopup";

struct ClaimResult {
    int count = 0; ///< number of videos watched today
    int rewardAmont = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"count", &Me::count}, {"rewardAmont", &Me::rewardAmont}};
};

int& watchedVideos(DailyBonusPojo& status, bool inGems) {
    return inGems ? status.rewardTimelinePopupVideoWatchedCountForGems
                  : status.rewardTimelinePopupVideoWatchedCountForCoins;
}

} // namespace

FreeCoinGemsPopUp::FreeCoinGemsPopUp() : PopupAnimation("FreeCoinGemsPopUp") {
    Prefs::TimelinePopupRewardDate = serverDay();
    Videos[0].log(Constants::REWARDED_AVAILABLE);
    Videos[0].preload(this);
    closeBtn.onClick = [this] { ClosePopup(); };
}

bool FreeCoinGemsPopUp::isOnOffer() {
    return hasRewardedVideos() && (Series::videosLeft(!InGems) > 0 || Series::videosLeft(InGems) > 0);
}

// --- The videos for one currency

FreeCoinGemsPopUp::Series::Series(FreeCoinGemsPopUp& popup, const char* name, bool inGems)
    : Group(popup, name), inGems(inGems) {
    watchBtn.onClick = [this] { watch(); };
    dailySpins().onChanged.connect(this, [this] { UpdateCoinsAndGems(); });
    UpdateCoinsAndGems();
    show(videosLeft(inGems) > 0);
}

const Coins* FreeCoinGemsPopUp::Series::videoRewards(bool inGems) {
    auto& status = dailySpins().dailyBonusStatus;
    if (!status) return nullptr;
    auto& details = status->RewardTimeLinePopupDetails;
    return inGems ? &details.gems : &details.coins;
}

int FreeCoinGemsPopUp::Series::videosLeft(bool inGems) {
    auto* rewards = videoRewards(inGems);
    if (!rewards) return 0;
    int videoCount = std::min(rewards->videoCount, int(rewards->amounts.size()));
    return std::max(0, videoCount - watchedVideos(*dailySpins().dailyBonusStatus, inGems));
}

void FreeCoinGemsPopUp::Series::UpdateCoinsAndGems() {
    int left = videosLeft(inGems);
    watchBtn.interactable = left > 0;
    if (!left) return;
    auto& amounts = videoRewards(inGems)->amounts;
    // Each video has its own amount. The amounts of the watched videos are at the beginning of the list.
    auto nextAmount = amounts.end() - left;
    int sum = std::accumulate(nextAmount, amounts.end(), 0);
    bool hasWatched = paid > 0; // since the popup was opened
    amount = hasWatched ? Formatter::FullNumber(sum) : Formatter::AbbreviateNumberInit(sum);
    videos = "×" + std::to_string(left);
    next = "+" + Formatter::AbbreviateNumberInit(*nextAmount);
}

void FreeCoinGemsPopUp::Series::watch() {
    // Only one of the buttons for coins and gems may show a loading animation, so stop the other button's.
    auto& popup = static_cast<FreeCoinGemsPopUp&>(*parent());
    (inGems ? popup.coins : popup.gems).adLoading.showLoading(false);
    // There are two adverts, so that one can be loaded while the other is playing.
    auto* ads = find<Ads>();
    bool isOnlySecondLoaded = ads && !ads->isLoaded(Videos[0].ownAd) && ads->isLoaded(Videos[1].ownAd);
    auto& video = isOnlySecondLoaded ? Videos[1] : Videos[0];
    watchForReward(video, adLoading, PopupVideo,
                   [inGems = inGems, series = Ref(this)] { claim(inGems, series); });
}

void FreeCoinGemsPopUp::Series::claim(bool inGems, Ref<Series> series) {
    auto onReply = [=](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        auto result = reply.as<ClaimResult>();
        bool isPaid = outcome.is(FunctionReply::Done), wasClaimed = outcome.is(FunctionReply::AlreadyDone);
        if (!result || (!isPaid && !wasClaimed)) return showToast("Try_After_sometime");
        if (isPaid && series) series->paid += 1; // QML then animates the coins or gems
        if (auto& status = dailySpins().dailyBonusStatus) {
            watchedVideos(*status, inGems) = result->count;
            dailySpins().onChanged();
        }
        if (!isPaid)
            showToast("Already_claimed_Come_tomorrow_MainMenu");
        else if (auto* analytics = find<Analytics>())
            analytics->logEarnedVirtualCurrencyEvent(
                inGems ? Constants::CURRENCY_NAME::GEMS : Constants::CURRENCY_NAME::COINS,
                result->rewardAmont, Constants::PLACEMENT_CURRENCY::REWARDTIMELINE_POPUP,
                Constants::SOURCE_CURRENCY::ADS);
        if (!series) return; // the popup was closed
        if (isPaid) playClip(inGems ? Clip::GemCollect : Clip::CoinCollect);
        series->offerNextOrClose(); // another device may have claimed the last reward
    };
    // "type" is 0 for coins and 1 for gems.
    claimReward(
        PopupVideo,
        {{"type", int(inGems)}, {"v", CommonUtill::GetVersionCode()}, {"z", TimeZones::getTimeZone()}},
        onReply);
}

/// Logs that the next video is offered. After the last one, hides this currency's videos, or closes the popup
/// if the other currency has none left, either.
void FreeCoinGemsPopUp::Series::offerNextOrClose() {
    if (videosLeft(inGems)) return Videos[0].log(Constants::REWARDED_AVAILABLE);
    constexpr double RewardShowTime = 1.45; // seconds for which the last reward stays visible
    later("Leave", RewardShowTime, [this] {
        bool hasOtherVideos = isOnOffer();
        if (hasOtherVideos) return hide();
        static_cast<FreeCoinGemsPopUp&>(*parent()).HideAnim();
    });
}
