#include "rewards/timeline/RewardController.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/RewardCalls.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/RewardReminders.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shell/home/HomeScreen.h"
#include "shell/waiting/RewardedVideo.h"

namespace {

/// The steps of the reward timeline use these two videos alternately, so that one can be loaded while the
/// other is playing.
constexpr RewardedVideo Videos[] = {{RewardedAd::RewardTimeline, Constants::PLACEMENT::REWARDEDTIMELINE},
                                    {RewardedAd::RewardTimeline2, Constants::PLACEMENT::REWARDEDTIMELINE}};

/// Returns when the number of watched videos is reset, in Unix milliseconds.
int64_t dayEnds() {
    constexpr int64_t Day = 86'400'000;
    if (auto& status = dailySpins().dailyBonusStatus) return status->timelineEnds;
    return (serverNow() / Day + 1) * Day;
}

} // namespace

RewardController::Step::Step(const RewardPojo& step) {
    icon.source = step.picture();
    amount = Formatter::AbbreviateNumber(std::atoll(step.noOfUnits.c_str()));
    isGems = step.isGems();
}

RewardController::RewardController(Node& page) : Group(page, "rewardController") {
    auto config = readRecordText<RewardConfig>(Prefs::RewardConfig.get()).value_or(RewardConfig{});
    for (auto& [key, step] : config.ToDictionary()) {
        auto& row = steps.add(step);
        row.show(step.isShown());
        row.button.onClick = [this, place = int(steps.size()) - 1] { OnRewardClick(place); };
    }
    RewardNotifyButton.onClick = [this] {
        RewardReminders::SendLocalNotificationWatchandEarn({this, [this] { UpdateViews(); }});
    };

    Videos[0].preload(this);
    UpdateViews();
}

int RewardController::videosLeft() const {
    return hasRewardedVideos() ? RewardConfig::Steps - dailySpins().CheckDailyAdsUtc() : 0;
}

int64_t RewardController::untilNewOnes() const {
    return watched == RewardConfig::Steps ? std::max<int64_t>(0, dayEnds() - serverNow()) : 0;
}

void RewardController::UpdateViews() {
    watched = std::min(dailySpins().CheckDailyAdsUtc(), RewardConfig::Steps);
    bool isOffline = cloud().session.isOffline(), hasVideos = hasRewardedVideos();
    bool canWatch = !isOffline && hasVideos && !find<RewardClaims>()->count(TimelineVideo);
    for (auto& step : steps) {
        int place = steps.indexOf(step);
        if (place == watched && hasVideos && step.state != Step::Claimable)
            Videos[0].log(Constants::REWARDED_AVAILABLE);
        step.state = place < watched ? Step::Achieved : place == watched ? Step::Claimable : Step::NotYet;
        // The next step must be visible even if the configuration hides it. Otherwise the player couldn't
        // continue.
        if (place == watched) step.show();
        step.button.interactable = place < watched || (place == watched && canWatch);
    }
    bool isOver = watched == RewardConfig::Steps;
    obstacle.show(!isOver && (isOffline || !hasVideos));
    obstacle.term(isOffline ? "noNetWork" : "NO_ADS_AVAILABLE");

    if (isOver)
        left.term("Next_in", {{"X", timeLeftText(untilNewOnes(), TimeForms::Tab)}});
    else
        left.term("videos_left_X", {{"X", std::to_string(RewardConfig::Steps - watched)}});
    left.show(isOver || hasVideos);
    RewardNotifyButton.show(isOver && Prefs::IsRewardNotifyMe == 0);
}

void RewardController::showNext() { calls += 1; }

void RewardController::OnRewardClick(int place) {
    if (place < watched) return showToast("Already_claimed_Come_tomorrow_MainMenu");
    auto* home = find<HomeScreen>();
    if (place != watched || !home || !home->passesLogin()) return;
    watch(steps[size_t(place)]);
}

void RewardController::watch(Step& step) {
    auto& video = Videos[watched % 2];
    video.log(Constants::REWARDED_OPT_IN);
    video.fetch(step.loading, [&video, board = Ref(this), count = watched.get()] {
        auto* ads = find<Ads>();
        bool isBestPaid = ads && ads->isLoaded(RewardedAd::HigheCpm);
        playForReward(
            video, [board] { claim(board); },
            [=, &video](bool isEarned) {
                if (!isEarned && isBestPaid) video.log(Constants::REWARDED_FAILED);
                if (!isEarned) return;
                logEvent("WATCH_VIDEO_COINSGEMS", {{"no", std::to_string(count)}});
                video.log(Constants::REWARDED_COMPLETED);
                if (board) board->UpdateViews();
            });
    });
}

void RewardController::claim(Ref<RewardController> board) {
    auto& spins = dailySpins();
    auto take = [&spins, board](const VideoReward& reward) {
        if (reward.result == Claim::Credited) {
            RewardReminders::cancel(Prefs::IsRewardNotifyMe);
            if (board) board->celebrate(board->steps[size_t(reward.step) - 1]);
        } else if (reward.result == Claim::AlreadyClaimed) {
            showToast("Already_claimed_Come_tomorrow_MainMenu");
        } else {
            showToast("Try_After_sometime");
        }
        if (reward.step == spins.CheckDailyAdsUtc()) return spins.onChanged();
        // The server has counted a different number of videos, for example after midnight. So request the
        // current state.
        spins.isDailyBonusAvailable({});
    };
    rewardVideoCompleted({&spins, take}, spins.CheckDailyAdsUtc());
}

void RewardController::celebrate(Step& step) {
    step.earned += 1;
    if (!isAwake()) return;
    playClip(step.isGems ? Clip::GemCollect : Clip::CoinCollect);
    later("activated", 0.55, [] { playClip(Clip::RewardActivated); });
}
