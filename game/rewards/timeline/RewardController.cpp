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
#include "time/Spans.h"

namespace {

/// The steps of the reward timeline use these two videos alternately, so that one can be loaded while the
/// other is playing.
constexpr RewardedVideo Videos[] = {{RewardedAd::RewardTimeline, Constants::PLACEMENT::REWARDEDTIMELINE},
                                    {RewardedAd::RewardTimeline2, Constants::PLACEMENT::REWARDEDTIMELINE}};

/// Returns when the number of watched videos is reset, in Unix milliseconds.
int64_t dayEnd() {
    if (auto& status = dailySpins().dailyBonusStatus) return status->timelineEnds;
    auto today = serverNow() / Span::Day;
    return (today + 1) * Span::Day;
}

} // namespace

RewardController::Step::Step(const RewardPojo& step) {
    icon.source = step.picture();
    amount = Formatter::AbbreviateNumber(std::atoll(step.noOfUnits.c_str()));
    isGems = step.isGems();
}

RewardController::RewardController(Node& page) : Group(page, "rewardController") {
    auto config = readRecordText<RewardConfig>(Prefs::RewardConfig.get()).value_or(RewardConfig{});
    // Each step is a reward for watching a video. The keys "r1" to "r8" put the steps in order.
    for (auto& [key, step] : config.ToDictionary()) {
        auto& row = steps.add(step);
        row.show(step.isShown());
        row.button.onClick = [this, index = int(steps.size()) - 1] { OnRewardClick(index); };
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

int64_t RewardController::timeToNewVideos() const {
    return watched == RewardConfig::Steps ? std::max<int64_t>(0, dayEnd() - serverNow()) : 0;
}

void RewardController::UpdateViews() {
    watched = std::min(dailySpins().CheckDailyAdsUtc(), RewardConfig::Steps);
    bool isOffline = cloud().session.isOffline(), hasVideos = hasRewardedVideos();
    // While the server hasn't answered the claim for the last video, the player can't watch another one.
    bool canWatch = !isOffline && hasVideos && !find<RewardClaims>()->count(TimelineVideo);
    for (auto& step : steps) {
        int index = steps.indexOf(step);
        bool isNext = index == watched, wasNext = step.state == Step::Claimable;
        if (isNext && !wasNext && hasVideos) Videos[0].log(Constants::REWARDED_AVAILABLE);
        step.state = index < watched ? Step::Achieved : isNext ? Step::Claimable : Step::NotYet;
        // The next step must be visible even if the configuration hides it. Otherwise the player couldn't
        // continue.
        if (isNext) step.show();
        // The button of an earlier step only shows a message.
        step.button.interactable = index < watched || (isNext && canWatch);
    }
    bool isAllWatched = watched == RewardConfig::Steps;
    obstacle.show(!isAllWatched && (isOffline || !hasVideos));
    obstacle.term(isOffline ? "noNetWork" : "NO_ADS_AVAILABLE");

    if (isAllWatched)
        left.term("Next_in", {{"X", timeLeftText(timeToNewVideos(), TimeForms::Tab)}});
    else
        left.term("videos_left_X", {{"X", std::to_string(RewardConfig::Steps - watched)}});
    left.show(isAllWatched || hasVideos);
    RewardNotifyButton.show(isAllWatched && Prefs::IsRewardNotifyMe == 0);
}

void RewardController::scrollToNext() { calls += 1; } // QML scrolls whenever this number changes

void RewardController::OnRewardClick(int index) {
    if (index < watched) return showToast("Already_claimed_Come_tomorrow_MainMenu");
    auto* home = find<HomeScreen>();
    if (index != watched || !home || !home->checkLogin()) return;
    watch(steps[size_t(index)]);
}

void RewardController::watch(Step& step) {
    auto& video = Videos[watched % 2]; // two adverts take turns, so that one can load while the other plays
    video.log(Constants::REWARDED_OPT_IN);
    video.fetch(step.loading, [&video, controller = Ref(this), count = watched.get()] {
        auto* ads = find<Ads>();
        // `HigheCpm` is the best-paid advert. If it is loaded, it is shown instead of the advert in `video`.
        // Only failures of `HigheCpm` are logged.
        bool hasHighCpmAd = ads && ads->isLoaded(RewardedAd::HigheCpm);
        playForReward(
            video, [controller] { claim(controller); },
            [=, &video](bool isEarned) {
                if (!isEarned && hasHighCpmAd) video.log(Constants::REWARDED_FAILED);
                if (!isEarned) return;
                logEvent("WATCH_VIDEO_COINSGEMS", {{"no", std::to_string(count)}});
                video.log(Constants::REWARDED_COMPLETED);
                if (controller) controller->UpdateViews();
            });
    });
}

void RewardController::claim(Ref<RewardController> controller) {
    auto& spins = dailySpins();
    auto onReply = [&spins, controller](const VideoReward& reward) {
        if (reward.result == ClaimResult::Credited) {
            RewardReminders::cancel(Prefs::IsRewardNotifyMe);
            // `reward.step` is counted from 1.
            if (controller) controller->animateReward(controller->steps[size_t(reward.step) - 1]);
        } else if (reward.result == ClaimResult::AlreadyClaimed) {
            showToast("Already_claimed_Come_tomorrow_MainMenu");
        } else {
            showToast("Try_After_sometime");
        }
        // `CheckDailyAdsUtc` returns the number of videos that the player has watched today.
        if (reward.step == spins.CheckDailyAdsUtc()) return spins.onChanged();
        // The server has counted a different number of videos, for example after midnight. So request the
        // current state.
        spins.refetchState();
    };
    rewardVideoCompleted({&spins, onReply}, spins.CheckDailyAdsUtc());
}

void RewardController::animateReward(Step& step) {
    constexpr double NextStepDelay = 0.55;
    step.earned += 1; // QML then animates the reward
    if (!isAwake()) return;
    playClip(step.isGems ? Clip::GemCollect : Clip::CoinCollect);
    later("activated", NextStepDelay, [] { playClip(Clip::RewardActivated); });
}
