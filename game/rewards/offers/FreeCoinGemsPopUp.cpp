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

struct Paid {
    int count = 0; ///< number of videos watched today
    int rewardAmont = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"count", &Me::count}, {"rewardAmont", &Me::rewardAmont}};
};

int& watched(DailyBonusPojo& status, bool inGems) {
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
    return hasRewardedVideos() && (Series::videosLeft(false) > 0 || Series::videosLeft(true) > 0);
}

// --- The videos for one currency

FreeCoinGemsPopUp::Series::Series(FreeCoinGemsPopUp& popup, const char* name, bool inGems)
    : Group(popup, name), inGems(inGems) {
    watchBtn.onClick = [this] { watch(); };
    dailySpins().onChanged.connect(this, [this] { UpdateCoinsAndGems(); });
    UpdateCoinsAndGems();
    show(videosLeft(inGems) > 0);
}

const Coins* FreeCoinGemsPopUp::Series::offered(bool inGems) {
    auto& status = dailySpins().dailyBonusStatus;
    if (!status) return nullptr;
    auto& both = status->RewardTimeLinePopupDetails;
    return inGems ? &both.gems : &both.coins;
}

int FreeCoinGemsPopUp::Series::videosLeft(bool inGems) {
    auto* series = offered(inGems);
    if (!series) return 0;
    int most = std::min(series->totv, int(series->cpv.size()));
    return std::max(0, most - watched(*dailySpins().dailyBonusStatus, inGems));
}

void FreeCoinGemsPopUp::Series::UpdateCoinsAndGems() {
    int left = videosLeft(inGems);
    watchBtn.interactable = left > 0;
    if (!left) return;
    auto& amounts = offered(inGems)->cpv;
    auto first = amounts.end() - left;
    int sum = std::accumulate(first, amounts.end(), 0);
    amount = paid > 0 ? Formatter::FullNumber(sum) : Formatter::AbbreviateNumberInit(sum);
    videos = "×" + std::to_string(left);
    next = "+" + Formatter::AbbreviateNumberInit(*first);
}

void FreeCoinGemsPopUp::Series::watch() {
    // Only one of the buttons for coins and gems may show a loading animation, so stop the other button's.
    auto& popup = static_cast<FreeCoinGemsPopUp&>(*parent());
    (inGems ? popup.coins : popup.gems).adLoading.showLoading(false);
    auto* ads = find<Ads>();
    auto& video = Videos[ads && !ads->isLoaded(Videos[0].own) && ads->isLoaded(Videos[1].own)];
    watchForReward(video, adLoading, [inGems = inGems, series = Ref(this)] { claim(inGems, series); });
}

void FreeCoinGemsPopUp::Series::claim(bool inGems, Ref<Series> series) {
    auto take = [=](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        auto pay = reply.as<Paid>();
        bool isPaid = outcome.is(FunctionReply::Done);
        if (!pay || !(isPaid || outcome.is(FunctionReply::DoneBefore)))
            return showToast("Try_After_sometime");
        if (isPaid && series) series->paid += 1;
        if (auto& status = dailySpins().dailyBonusStatus) {
            watched(*status, inGems) = pay->count;
            dailySpins().onChanged();
        }
        if (!isPaid)
            showToast("Already_claimed_Come_tomorrow_MainMenu");
        else if (auto* analytics = find<Analytics>())
            analytics->logEarnedVirtualCurrencyEvent(
                inGems ? Constants::CURRENCY_NAME::GEMS : Constants::CURRENCY_NAME::COINS, pay->rewardAmont,
                Constants::PLACEMENT_CURRENCY::REWARDTIMELINE_POPUP, Constants::SOURCE_CURRENCY::ADS);
        if (!series) return;
        if (isPaid) playClip(inGems ? Clip::GemCollect : Clip::CoinCollect);
        if (videosLeft(inGems)) return Videos[0].log(Constants::REWARDED_AVAILABLE);
        // Seconds for which the last reward stays visible.
        constexpr double Joy = 1.45;
        series->later("Leave", Joy, [series] {
            if (isOnOffer()) return series->hide();
            static_cast<FreeCoinGemsPopUp&>(*series->parent()).HideAnim();
        });
    };
    claimReward(
        "RewardDailyBonusFunctions-onRewardTimeLinePopup",
        {{"type", int(inGems)}, {"v", CommonUtill::GetVersionCode()}, {"z", TimeZones::getTimeZone()}}, take);
}
